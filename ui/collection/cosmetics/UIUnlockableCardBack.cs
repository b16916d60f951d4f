/// <summary>An entry of <see cref="ClientUIUnlockCardBacks"/>.</summary>
public sealed class UIUnlockableCardBack : UIUnlockable<CardBack>;
