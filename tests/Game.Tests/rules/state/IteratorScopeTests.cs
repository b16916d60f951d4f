public class IteratorScopeTests
{
    private readonly CardInPlay[] cards =
    [
        .. Enumerable
            .Range(0, 6)
            .Select(static id => new CardInPlay(
                new CardAsset
                {
                    id = id,
                    frontFacingName = "",
                    type = CardAsset.Type.Buff,
                },
                id
            )),
    ];

    [Fact]
    public void EveryCardIsVisitedOnceHoweverTheListChanges()
    {
        CardList list = [cards[0], cards[1], cards[2]];
        Walk(
                list,
                card =>
                {
                    if (card == cards[0])
                        list.Insert(0, cards[3]); // behind the walk: it comes with the next sweep
                    if (card == cards[1])
                        list.Remove(cards[2]);
                    if (card == cards[3])
                    {
                        list.Remove(cards[0]);
                        list.Add(cards[0]); // had its turn already
                    }
                }
            )
            .ShouldBe([0, 3, 1]);
    }

    [Fact]
    public void ANestedIterationDisturbsTheOuterOne()
    {
        CardList list = [cards[0], cards[1]];
        var inner = new List<int>();
        Walk(
                list,
                card =>
                {
                    if (card == cards[0])
                        inner.AddRange(
                            Walk(
                                list,
                                seen =>
                                {
                                    if (seen == cards[1])
                                        list.Insert(1, cards[4]);
                                }
                            )
                        );
                }
            )
            .ShouldBe([0, 4, 1]);
        inner.ShouldBe([0, 1, 4]);
    }

    private static List<int> Walk(CardList list, Action<CardInPlay> visit)
    {
        var seen = new List<int>();
        foreach (var card in new IteratorScope(list))
        {
            seen.Add(card.ID);
            visit(card);
        }
        return seen;
    }
}
