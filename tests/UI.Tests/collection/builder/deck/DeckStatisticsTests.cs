using static CardData.Element;

public sealed class DeckStatisticsTests
{
    [Fact]
    public void ElementsComeFromTheHeroOrElseFromTheSmallestOrder()
    {
        var deck = UserDeck.Empty();
        CardData.Element[] elements = [Storm_Air, Storm_Air, Storm_Water, Nature_Soul, Nature_Soul, Unaligned];
        foreach (var (id, element) in elements.Index())
            deck.TryAddCard(
                new()
                {
                    id = id,
                    frontFacingName = "Card",
                    type = CardAsset.Type.Attack,
                    element = element,
                }
            );

        DeckStatistics.CountElements(deck).ShouldBe([(Nature_Animals, 0), (Nature_Forest, 0), (Nature_Soul, 2), (Unaligned, 4)]);

        deck.TryAddCard(
            new()
            {
                id = 99,
                frontFacingName = "Hero",
                type = CardAsset.Type.Hero,
                stats = [Storm_Water, Storm_Air],
            }
        );
        DeckStatistics.CountElements(deck).ShouldBe([(Storm_Water, 1), (Storm_Air, 2), (None, 0), (Unaligned, 3)]);
    }
}
