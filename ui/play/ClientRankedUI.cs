/// <summary>Shows the player's place on the ladder.</summary>
[ClientUIOverlay(typeof(ClientUserProfilePageButtonsUI), show: true)]
[ClientUINavigationReplaceGroup(ClientUserProfilePageButtonsUI.ReplaceGroup)]
[UIToastSafe]
public sealed class ClientRankedUI : ClientUIScreen;
