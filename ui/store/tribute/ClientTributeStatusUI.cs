/// <summary>Shows what the player's tribute cards have earned.</summary>
[ClientUIOverlay(typeof(ClientUserProfilePageButtonsUI), show: true)]
[ClientUINavigationReplaceGroup(ClientUserProfilePageButtonsUI.ReplaceGroup)]
[ClientKeepARInBackground]
public sealed class ClientTributeStatusUI : ClientUIScreen;
