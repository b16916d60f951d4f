/// <summary>Shows the player's name, avatar and levels.</summary>
[ClientUIOverlay(typeof(ClientUserProfilePageButtonsUI), show: true)]
[ClientUINavigationReplaceGroup(ClientUserProfilePageButtonsUI.ReplaceGroup)]
[UIToastSafe]
[ClientKeepARInBackground]
public sealed class ClientUserProfileUI : ClientUIScreen;
