public class ComboPaymentTests
{
    /// <summary>Compares the check with a search through all payments in random hands of the game's cards, and lets the AI pay.</summary>
    [Fact]
    public void AComboCanBePlayedWheneverAPaymentExists()
    {
        using var row = Row.Start("me");
        using var current = row.Enter();
        row.Board.SeatRules = new AIRules();
        row.Board.IsAITestingCards = true;
        var random = new RandomEntry(1);
        var cards = CardFiles.Load(CardFiles.Folder).AllCards;
        var heroes = cards.Where(static card => card.IsHero).ToList();
        var combos = heroes.ToDictionary(
            static hero => hero,
            hero => cards.Where(card => card.IsCombo && card.cost.All(hero.ElementMatches)).ToList()
        );
        var others = heroes.ToDictionary(
            static hero => hero,
            hero => cards.Where(card => !card.IsHero && card.OrderMatches(hero)).ToList()
        );
        var payable = 0;
        for (var i = 0; i < 20_000; i++)
        {
            var hero = Pick(heroes);
            List<CardAsset> hand = [Pick(combos[hero])];
            for (var left = random.Range(1, 7); left > 0; left--)
                hand.Add(Pick(random.Range(0, 2) == 0 ? combos[hero] : others[hero]));
            row.Me.NewGame(
                new PlayerStateAsset
                {
                    hero = hero,
                    health = hero.health,
                    hand = hand,
                }
            );
            var state = row.Me.state;
            var combo = state.m_Hand[0];
            var flags = state.SetComboFlags(combo);
            var exists = PaymentExists([.. hand[0].cost.Select(static entry => entry.ToElementBits())], wildCards: 0, hand[1..]);
            var found = $"{combo} with {string.Join(", ", hand[1..])}";
            state.CanPayForCombo(combo).ShouldBe(exists, found);
            if (!exists)
                continue;
            payable++;
            row.Me.PayForCombo(combo).ShouldBeTrue(found);

            bool PaymentExists(List<ElementBits> cost, int wildCards, List<CardAsset> unused)
            {
                if (cost.Count <= wildCards)
                    return true;
                for (var next = 0; next < unused.Count; next++)
                {
                    List<ElementBits> rest = [.. cost];
                    var wild = wildCards;
                    unused[next].ReduceCostList(combo.Asset, rest, ref wild, flags);
                    var pays = rest.Count - wild < cost.Count - wildCards;
                    if (pays && PaymentExists(rest, wild, [.. unused[..next], .. unused[(next + 1)..]]))
                        return true;
                }
                return false;
            }
        }
        payable.ShouldBeGreaterThan(10_000);

        T Pick<T>(List<T> from) => from[random.Range(0, from.Count - 1)];
    }
}
