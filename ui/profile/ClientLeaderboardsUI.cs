/// <summary>Shows the leaderboards.</summary>
[ClientUIOverlay(typeof(ClientUserProfilePageButtonsUI), show: true)]
[ClientUINavigationReplaceGroup(ClientUserProfilePageButtonsUI.ReplaceGroup)]
[ClientKeepARInBackground]
public sealed class ClientLeaderboardsUI : ClientUIScreen
{
    public string? ActivityNameToShow { get; set; }
}
