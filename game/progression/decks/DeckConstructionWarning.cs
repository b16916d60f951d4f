/// <summary>Why a stored deck cannot be played.</summary>
public enum DeckConstructionWarning
{
    None,
    NoHero,
    TooFewActionCards,
    TooFewComboCards,
    UnownedCards,
    UnsupportedCards,
}
