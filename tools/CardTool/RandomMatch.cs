/// <summary>
/// A match that its number settles altogether: what the random bots play, and with what. Each other match uses decks of the set,
/// the rest random picks among all cards, so that those in no deck are played too.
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

    /// <summary>Any hero, and cards whose elements it reaches.</summary>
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
