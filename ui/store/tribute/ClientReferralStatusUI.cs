/// <summary>Shows what the player's referrals have earned.</summary>
[ClientUIOverlay(typeof(ClientUserProfilePageButtonsUI), show: true)]
[ClientUINavigationReplaceGroup(ClientUserProfilePageButtonsUI.ReplaceGroup)]
[ClientKeepARInBackground]
public sealed class ClientReferralStatusUI : ClientUIScreen;
