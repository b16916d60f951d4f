/*
 * Turns a tournament's matches into one plain-text report: win shares by order and by deck, a
 * table of cards, and match lengths. The matches are flattened into their sides, so each side
 * counts as one result. ToString drives the Write methods, which append to a shared StringBuilder
 * in the order of the report. Compare judges cards within one deck, and WriteCards merges those
 * results across decks by weight.
 */
using System.Globalization;
using System.Text;
using static Tournament;

/// <summary>The balance report of a tournament. All shares are percentages of matches won.</summary>
public sealed class TournamentTable(Tournament tournament)
{
    private readonly Side[] sides = [.. tournament.Matches.SelectMany(static match => match.Sides)];
    private readonly StringBuilder text = new();

    public override string ToString()
    {
        // The builder outlives a call, so without this a second call would repeat the first
        // report.
        text.Clear();
        var orders = tournament.Decks.Select(OrderOf).Distinct().ToArray();
        // With a single order the table would hold only its mirror cell, which is left out anyway.
        if (orders.Length > 1)
            WriteShares("Orders", orders, OrderOf);
        WriteShares("Decks", [.. tournament.Decks.Select(static deck => deck.Id)], static deck => deck.Id);
        WriteCards();
        WriteLengths();
        return text.ToString();
    }

    /// <summary>Writes the win rate of each row against each column. Mirror matches are left out.</summary>
    private void WriteShares(string title, string[] names, Func<DeckAsset, string> nameOf)
    {
        // A lookup returns an empty sequence for a pair that never met, so such a cell becomes NaN
        // instead of throwing.
        var groups = sides.ToLookup(side => (nameOf(side.Deck), nameOf(side.Opponent)));
        Line($"{title, -20}{string.Concat(names.Select((_, i) => $"{i + 1, 6}"))}   all");
        for (var row = 0; row < names.Length; row++)
        {
            // The last column pools the matches instead of averaging the row's percentages. With 3
            // wins of 4 and 5 of 16 it shows 8 of 20, 40.0, not 53.1.
            var others = names.Where((_, i) => i != row).SelectMany(name => groups[(names[row], name)]);
            Line(
                $"{row + 1, 2} {names[row], -17}{string.Concat(names.Select((name, i) => i == row ? "     –" : $"{Share(groups[(names[row], name)]), 6:0.0}"))}{Share(others), 6:0.0}"
            );
        }
        Line($"");
    }

    /// <summary>A card that wins more often when it is drawn than when it is not is stronger than the rest of its deck.</summary>
    private void WriteCards()
    {
        // Grouping by deck first compares a card only with matches of the same deck, so a strong
        // deck does not lift its cards. The noise is two standard errors of the gain: 40 matches
        // with the card and 60 without weigh 24, which gives 100 / √24 = 20.4 points.
        var cards = sides
            .GroupBy(static side => side.Deck)
            .SelectMany(static group => Compare([.. group]))
            .GroupBy(static entry => entry.Card)
            .Select(static group =>
                (
                    Card: group.Key,
                    Drawn: group.Sum(static entry => entry.Drawn),
                    Wins: Mean(group, static entry => entry.Share),
                    Gain: Mean(group, static entry => entry.Gain),
                    Noise: 100 / Math.Sqrt(group.Sum(static entry => entry.Weight))
                )
            )
            .OrderByDescending(static entry => entry.Gain);
        Line($"{"Cards", -34}{"drawn", 8}{"wins", 8}{"gain", 8}    ±");
        foreach (var (card, drawn, wins, gain, noise) in cards)
            Line($"{card.frontFacingName, -34}{drawn, 8}{wins, 8:0.0}{gain, 8:+0.0;-0.0}{noise, 5:0.0}");
        Line($"");

        static double Mean(IEnumerable<Comparison> group, Func<Comparison, double> value) =>
            group.Sum(entry => value(entry) * entry.Weight) / group.Sum(static entry => entry.Weight);
    }

    /// <summary>
    /// Needs at least one side, and all sides must have the same deck, because the card list comes
    /// from the first.
    /// </summary>
    private static IEnumerable<Comparison> Compare(Side[] matches)
    {
        foreach (var card in matches[0].Deck.Distinct)
        {
            var with = matches.Where(side => side.Drew.Contains(card)).ToArray();
            var without = matches.Length - with.Length;
            // Without both groups there is no difference to measure, and a NaN gain would spoil
            // the card's mean over all decks.
            if (with.Length == 0 || without == 0)
                continue;
            var share = Share(with);
            // The inverse of the variance of a difference between two shares, which lie near a half.
            yield return new Comparison(
                card,
                with.Length,
                share,
                share - Share(matches.Where(side => !side.Drew.Contains(card))),
                1 / (1.0 / with.Length + 1.0 / without)
            );
        }
    }

    private void WriteLengths()
    {
        // The quartiles are read by index from the sorted turns, so there must be at least one
        // match. With 8 matches they are at indexes 2, 4 and 6.
        var turns = tournament.Matches.Select(static match => match.Turns).Order().ToArray();
        Line($"First player: {100.0 * tournament.Matches.Count(static match => match.FirstWins) / turns.Length:0.0}");
        Line(
            $"Turns of both together: {turns[turns.Length / 2]} in the middle, {turns.Average():0.0} on average, half of all matches between {turns[turns.Length / 4]} and {turns[turns.Length * 3 / 4]}, the longest {turns[^1]}"
        );
    }

    /// <summary>
    /// Gives the order's name only if all stats of the hero map to the same one. Several orders, or
    /// no stats, give "Crossing".
    /// </summary>
    private static string OrderOf(DeckAsset deck) =>
        deck.Hero.stats.Select(static element => element.ToOrder()).Distinct().ToArray() is [var order] ? order.ToString() : "Crossing";

    /// <summary>
    /// Average throws on an empty sequence, so NaN stands in for "no matches".
    /// </summary>
    private static double Share(IEnumerable<Side> sides) =>
        100 * sides.Select(static side => side.Wins ? 1.0 : 0).DefaultIfEmpty(double.NaN).Average();

    /// <summary>
    /// The parameter type delays formatting until here, so numbers passed directly get the
    /// invariant culture.
    /// </summary>
    private void Line(FormattableString line) => text.AppendLine(line.ToString(CultureInfo.InvariantCulture));

    private readonly record struct Comparison(CardAsset Card, int Drawn, double Share, double Gain, double Weight);
}
