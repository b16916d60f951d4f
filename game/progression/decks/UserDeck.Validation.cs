/// <content>Whether a deck may be stored, and whether it may be played.</content>
public sealed partial class UserDeck
{
    /// <summary>Whether the owner of the library may play this deck.</summary>
    public bool Validate(CardLibrary library) =>
        ValidateError(library) == DeckConstructionError.None && ValidateWarning(library) == DeckConstructionWarning.None;

    /// <summary>Returns the first reason why the deck cannot be stored.</summary>
    public DeckConstructionError ValidateError(CardLibrary library)
    {
        if (!HasName)
            return DeckConstructionError.NoName;
        if (NumComboCards > NumAllowedComboCards)
            return DeckConstructionError.TooManyComboCards;
        if (NumActionCards > NumAllowedActionCards)
            return DeckConstructionError.TooManyActionCards;
        return DeckConstructionError.None;
    }

    /// <summary>Returns the first reason why a stored deck cannot be played.</summary>
    public DeckConstructionWarning ValidateWarning(CardLibrary library)
    {
        if (!HasHero)
            return DeckConstructionWarning.NoHero;
        if (NumComboCards < NumAllowedComboCards)
            return DeckConstructionWarning.TooFewComboCards;
        if (NumActionCards < NumAllowedActionCards)
            return DeckConstructionWarning.TooFewActionCards;

        // A share code can name any card as the hero, and list any card any number of times.
        if (Hero.IsHero && !library.OwnsCard(Hero.id))
            return DeckConstructionWarning.UnownedCards;
        if (!Hero.IsHero || !Hero.AllowedInUserDeck())
            return DeckConstructionWarning.UnsupportedCards;

        foreach (var (card, copies) in cards.CountBy(static card => card))
        {
            if (card.IsHero || !card.IsCollectable() || copies > MaxCopiesOf(card))
                return DeckConstructionWarning.UnsupportedCards;
            if (library.GetNumCopies(card.id) < copies)
                return DeckConstructionWarning.UnownedCards;
        }
        return DeckConstructionWarning.None;
    }
}
