/// <summary>Lists the achievements.</summary>
[ClientUIOverlay(typeof(ClientUserProfilePageButtonsUI), show: true)]
[ClientUINavigationReplaceGroup(ClientUserProfilePageButtonsUI.ReplaceGroup)]
[ClientKeepARInBackground]
public sealed class ClientAchievementsUI : ClientUIScreen;
