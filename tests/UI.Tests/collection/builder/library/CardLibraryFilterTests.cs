using static CardAsset.Type;

public sealed class CardLibraryFilterTests
{
    private static readonly CardAsset[] Cards =
    [
        Card("item", Item),
        Card("Zeal", Attack, text: "Heal 2."),
        Card("axe", Buff),
        Card("Two orders", ComboAtt, cost: 2, secondOrder: CardData.Order.Storm),
        Card("Dear", ComboDef, cost: 3),
        Card("Cheap", ComboBuf, cost: 2),
        Card("Hero", Hero),
        Card("Later", Defend, wave: 3),
    ];

    [Theory]
    [InlineData("", false, false, "Hero, Cheap, Dear, Two orders, axe, Later, Zeal, item")]
    [InlineData("", true, true, "Hero, Cheap, Dear, Two orders, Zeal, axe, item")]
    [InlineData("HEA", false, false, "Cheap, Zeal")]
    public void CardsAreFilteredAndSorted(string search, bool isForDeck, bool isDescending, string expected)
    {
        var filter = new CardLibraryFilter
        {
            SearchText = search,
            IsForDeck = isForDeck,
            IsDescending = isDescending,
        };

        string.Join(", ", filter.Apply(Cards).Select(static card => card.frontFacingName)).ShouldBe(expected);
    }

    private static CardAsset Card(
        string name,
        CardAsset.Type type,
        string text = "",
        int cost = 0,
        CardData.Order secondOrder = default,
        int wave = 1
    ) =>
        new()
        {
            id = 1,
            frontFacingName = name,
            type = type,
            description = text,
            cost = new CardData.Element[cost],
            order2 = secondOrder,
            m_Wave = wave,
        };
}
