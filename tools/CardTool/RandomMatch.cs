/// <summary>
/// Creates a match between random bots that is fully determined by its number. Every second match uses the set's decks. The others
/// use random cards, so that cards in no deck are played too.
/// </summary>
public static class RandomMatch
{
    private const int DeckSize = 20;

    public static Board Create(CardsAsset cards, int number, Func<IDeck, RandomEntry, RandomSeat> seat, EffectTally? tally = null)
    {
        var random = new RandomEntry(number);
        var board = new Board { Random = random, Tally = tally };
        for (var i = 0; i < 2; i++)
            board.Controllers.Add(
                seat(cards.Count == 0 || number % 2 == 1 ? FindDeck(cards, random) : cards[random.Range(0, cards.Count - 1)], random)
            );
        return board;
    }

    /// <summary>Builds a deck of a random hero and random cards that it has access to.</summary>
    public static DeckAsset FindDeck(CardsAsset cards, RandomEntry random)
    {
        CardAsset[] heroes = [.. cards.AllCards.Where(static card => card.IsHero)];
        var hero = heroes[random.Range(0, heroes.Length - 1)];
        CardAsset[] playable =
        [
            .. cards.AllCards.Where(card =>
                !card.IsHero
                && (
                    card.IsCombo
                        ? card.cost.All(hero.ElementMatches)
                        : card.element == Element.Unaligned || hero.ElementMatches(card.element)
                )
            ),
        ];
        return new DeckAsset
        {
            Id = "Found",
            frontFacingName = hero.frontFacingName,
            hero = hero,
            cards = [.. Enumerable.Range(0, DeckSize).Select(_ => playable[random.Range(0, playable.Length - 1)])],
        };
    }
}
