using System.Globalization;
using System.Text;

/// <summary>
/// Measures how much each card adds to a deck. AIs play random decks, and decks with a card are compared with decks of the same
/// hero without it. So a card is judged in all combinations, not only in authored decks.
/// </summary>
public sealed class CardStrength
{
    private const int DifferentCards = UserDeck.REQUIRED_ACTION_CARDS / Copies;
    private const int Copies = UserDeck.MaxActionCopies;
    private const int Combos = UserDeck.REQUIRED_COMBO_CARDS;

    private readonly CardsAsset cards;
    private readonly CardAsset[] heroes;
    private readonly Side[] sides;

    private CardStrength(CardsAsset cards, int matches)
    {
        this.cards = cards;
        heroes = [.. cards.AllCards.Where(static card => card.IsHero && card.m_CardBehaviour.m_Abilities.Length > 0)];
        sides = new Side[matches * 2];
    }

    public static CardStrength Of(CardsAsset cards, int matches)
    {
        var strength = new CardStrength(cards, matches);
        ParallelMatches.Play(cards, matches, strength.Play);
        return strength;
    }

    public override string ToString()
    {
        var text = new StringBuilder();
        var byHero = sides.GroupBy(static side => side.Hero).Select(static group => group.ToArray()).ToArray();
        Line($"{"Heroes", -34}{"wins", 8}");
        foreach (var hero in byHero.OrderByDescending(Wins))
            Line($"{hero[0].Hero, -34}{100 * Wins(hero), 8:0.0}");
        Line($"\n{"Cards", -34}{"gain", 8}    ±");
        var all = cards
            .AllCards.Where(static card => !card.IsHero)
            .AsParallel()
            .Select(card => (Card: card, Gain: Gain(card, byHero)))
            .Where(static entry => entry.Gain.Weight > 0);
        foreach (var (card, gain) in all.OrderBy(static entry => entry.Card.order1).ThenByDescending(static entry => entry.Gain.Share))
            Line(
                $"{card, -34}{100 * gain.Share, 8:+0.0;-0.0}{50 / Math.Sqrt(gain.Weight), 5:0.0}  {card.order1} {card.type}, {card.rarity}"
            );
        return text.ToString();

        void Line(FormattableString line) => text.AppendLine(line.ToString(CultureInfo.InvariantCulture));
    }

    /// <summary>Averages a card's gain over the heroes, weighted by statistical confidence.</summary>
    private static (double Share, double Weight) Gain(CardAsset card, Side[][] byHero)
    {
        var (sum, weights) = (0.0, 0.0);
        foreach (var hero in byHero)
        {
            Side[] with = [.. hero.Where(side => side.Cards.Contains(card))],
                without = [.. hero.Where(side => !side.Cards.Contains(card))];
            if (with.Length == 0 || without.Length == 0)
                continue;
            var weight = 1 / (1.0 / with.Length + 1.0 / without.Length);
            sum += weight * (Wins(with) - Wins(without));
            weights += weight;
        }
        return (sum / weights, weights);
    }

    private static double Wins(Side[] of) => of.Average(static side => side.Wins ? 1.0 : 0);

    private void Play(int match)
    {
        var random = new RandomEntry(match);
        DeckAsset[] decks = [Build(random), Build(random)];
        var board = new Board { Random = random, m_AIProfile = AIProfiles.Instance[AIProfiles.AIProfileIndex.LongQueue_Hard] };
        board.EventLog.KeepsEvents = false;
        board.Controllers.AddRange(decks.Select(static deck => new AISeat(deck)));
        var winner = board.PlayToEnd().First().PlayerID;
        for (var i = 0; i < 2; i++)
            sides[match * 2 + i] = new Side(decks[i].Hero, [.. decks[i]], winner == i);
    }

    /// <summary>Half of the cards at least are of an element that the hero may use without limit.</summary>
    private DeckAsset Build(RandomEntry random)
    {
        var hero = heroes[random.Range(0, heroes.Length - 1)];
        var actions = Shuffled(
            cards.AllCards.Where(card => card.IsAction && (card.IsItem ? card.stats.All(CanUse) : CanUse(card.element)))
        );
        var main = actions
            .Where(card => !card.IsItem && hero.stats.Zip(hero.statVersions).Contains((card.element, true)))
            .Take(DifferentCards / 2)
            .ToArray();
        var chosen = main.Concat(actions.Except(main)).Take(DifferentCards);
        var combos = Shuffled(cards.AllCards.Where(card => card.IsCombo && card.cost.All(hero.ElementMatches))).Take(Combos);
        return new DeckAsset
        {
            Id = "Random",
            frontFacingName = "Random",
            hero = hero,
            cards = [.. chosen.SelectMany(static card => Enumerable.Repeat(card, Copies)), .. combos],
        };

        bool CanUse(Element element) => element == Element.Unaligned || hero.ElementMatches(element);

        CardAsset[] Shuffled(IEnumerable<CardAsset> from) =>
            [
                .. from.Select(card => (Card: card, Place: random.FloatValue()))
                    .OrderBy(static entry => entry.Place)
                    .Select(static entry => entry.Card),
            ];
    }

    private sealed record Side(CardAsset Hero, HashSet<CardAsset> Cards, bool Wins);
}
