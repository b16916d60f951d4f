/// <summary>An entry of <see cref="ClientUIChooseAvatarIcon"/>.</summary>
public sealed class UISelectableAvatarIcon : UIUnlockable<AvatarIcon>;
