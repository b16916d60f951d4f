/// <summary>Why a deck cannot be stored.</summary>
public enum DeckConstructionError
{
    None,
    NoName,
    TooManyActionCards,
    TooManyComboCards,
    BannedCards,
    UnspecifiedError,
}
