/// <summary>An entry of <see cref="ClientUIUnlockPlaymats"/>.</summary>
public sealed class UIUnlockablePlaymat : UIUnlockable<Playmat>;
