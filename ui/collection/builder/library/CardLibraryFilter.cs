using CardData;

/// <summary>Which cards the deck builder's grid lists, and in which order.</summary>
public sealed record CardLibraryFilter
{
    private static readonly Logger logger = Logging.GetLogger(typeof(ClientDeckBuilderUI));

    public enum Kind
    {
        Any,
        Hero,
        Combo,
        Action,
    }

    public Order Order { get; init; } = Order.Any;

    public Element Element { get; init; } = Element.Any;

    public Kind CardKind { get; init; }

    /// <summary>Looked for in names and rules texts, in any case.</summary>
    public string SearchText { get; init; } = "";

    /// <summary>Tells by a card's id whether the player owns it. Null lists unowned cards too.</summary>
    public Func<int, bool>? OwnsCard { get; init; }

    public bool IsForDeck { get; init; }

    /// <summary>Reverses only the names. Heroes still come first, and cheap combos before expensive ones.</summary>
    public bool IsDescending { get; init; }

    /// <summary>The three elements of an order, or none.</summary>
    public static Element[] ElementsOf(Order order) =>
        [.. Enum.GetValues<Element>().Where(element => element is > Element.Unaligned and < Element.Any && element.ToOrder() == order)];

    public static int GetCardTypeSortOrder(CardAsset.Type cardType)
    {
        switch (cardType)
        {
            case CardAsset.Type.Hero:
                return 1;
            case CardAsset.Type.ComboAtt or CardAsset.Type.ComboDef or CardAsset.Type.ComboBuf:
                return 2;
            case CardAsset.Type.Attack or CardAsset.Type.Defend or CardAsset.Type.Buff:
                return 3;
            case CardAsset.Type.Item:
                return 4;
            default:
                logger.LogError($"Card type {cardType} not supported by card library");
                return 0;
        }
    }

    public List<CardAsset> Apply(IEnumerable<CardAsset> cards)
    {
        var ranked = cards
            .Where(Passes)
            .OrderBy(static card => GetCardTypeSortOrder(card.type))
            .ThenBy(static card => card.IsCrossOrderCombo)
            .ThenBy(static card => card.cost.Length);
        return IsDescending
            ? [.. ranked.ThenByDescending(static card => card.frontFacingName, StringComparer.OrdinalIgnoreCase)]
            : [.. ranked.ThenBy(static card => card.frontFacingName, StringComparer.OrdinalIgnoreCase)];
    }

    private bool Passes(CardAsset card) =>
        OwnsCard?.Invoke(card.id) != false
        && card.OrderMatches(Order)
        && card.ElementMatches(Element)
        && IsOfKind(card)
        && card.IsVisibleToUser()
        && (HoldsSearchText(card.frontFacingName) || HoldsSearchText(card.description))
        && (!IsForDeck || card.AllowedInUserDeck());

    private bool IsOfKind(CardAsset card) =>
        CardKind switch
        {
            Kind.Hero => card.IsHero,
            Kind.Combo => card.IsCombo,
            Kind.Action => card.IsAction,
            _ => true,
        };

    private bool HoldsSearchText(string text) => text.Contains(SearchText, StringComparison.OrdinalIgnoreCase);
}
