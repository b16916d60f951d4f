/// <summary>A deck that a player builds, card by card: it never takes one too many.</summary>
public sealed partial class UserDeck : IDeck
{
    public const int MAX_DECK_NAME_LENGTH = 16;
    public const int REQUIRED_ACTION_CARDS = 30;
    public const int REQUIRED_COMBO_CARDS = 5;

    private const int MaxActionCopies = 3;

    private readonly List<CardAsset> cards = [];

    public string Id { get; private set; } = Guid.NewGuid().ToString();

    /// <summary>Cut to what fits on a deck.</summary>
    public string FrontFacingName
    {
        get;
        set => field = value[..Math.Min(value.Length, MAX_DECK_NAME_LENGTH)];
    } = "";

    /// <summary>A deck is begun without one: ask <see cref="HasHero"/>.</summary>
    public CardAsset Hero { get; private set; } = null!;

    public bool HasHero => Hero is not null;

    public IEnumerable<CardAsset> Deck => cards;

    public IEnumerable<CardAsset> DeckAndHero => cards.Prepend(Hero);

    public int NumActionCards => cards.Count(static card => card.IsAction);

    public int NumComboCards => cards.Count(static card => card.IsCombo);

    public int NumCards => (HasHero ? 1 : 0) + NumActionCards + NumComboCards;

    public int NumAllowedActionCards => REQUIRED_ACTION_CARDS;

    /// <summary>Some heroes take one more, some one less.</summary>
    public int NumAllowedComboCards =>
        REQUIRED_COMBO_CARDS + (HeroHas(CardTags.AllowsAdditionalCombo) ? 1 : 0) - (HeroHas(CardTags.ReducesComboAllowance) ? 1 : 0);

    public int NumAllowedCards => NumAllowedActionCards + NumAllowedComboCards + 1;

    public static UserDeck Empty() => new();

    public static UserDeck FromDeck(IDeck deck)
    {
        var copy = new UserDeck { FrontFacingName = deck.FrontFacingName, Hero = deck.Hero };
        copy.cards.AddRange(deck.Deck);
        return copy;
    }

    public int GetNumCopies(int cardId) => Hero?.id == cardId ? 1 : cards.Count(card => card.id == cardId);

    public bool CanAddCard(CardAsset card) =>
        card.AllowedInUserDeck()
        && (
            card.IsHero
            || (
                card.IsCombo
                    ? GetNumCopies(card.id) == 0 && NumComboCards < NumAllowedComboCards
                    : GetNumCopies(card.id) < MaxActionCopies && NumActionCards < NumAllowedActionCards
            )
        );

    /// <summary>A hero takes the place of the one before.</summary>
    public bool TryAddCard(CardAsset card)
    {
        if (!CanAddCard(card))
            return false;
        if (card.IsHero)
            Hero = card;
        else
            cards.Add(card);
        return true;
    }

    public bool TryRemoveCard(CardAsset card)
    {
        if (!card.IsHero)
            return cards.Remove(card);
        var hadHero = HasHero;
        Hero = null!;
        return hadHero;
    }

    private bool HeroHas(CardTags tag) => HasHero && (Hero.m_CardBehaviour.m_Tags & tag) != 0;
}
