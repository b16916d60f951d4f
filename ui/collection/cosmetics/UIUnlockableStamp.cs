/// <summary>An entry of <see cref="ClientUIUnlockStamps"/>.</summary>
public sealed class UIUnlockableStamp : UIUnlockable<Stamp>;
