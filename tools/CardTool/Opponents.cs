/// <summary>
/// Plays the AI profiles against each other and against random bots. Both sides use the same deck, and each starts equally often.
/// </summary>
public static class Opponents
{
    private const string Random = "Random";

    public static void Compare(CardsAsset cards, DeckAsset[] decks, int matches)
    {
        AIProfile?[] players = [.. AIProfiles.Instance.data, null];
        Console.WriteLine($"{"Wins of 100", -20}{string.Concat(players.Select((_, i) => $"{i + 1, 6}"))}");
        var shares = new double[players.Length, players.Length];
        for (var row = 0; row < players.Length; row++)
        {
            for (var column = row + 1; column < players.Length; column++)
                shares[column, row] = 100 - (shares[row, column] = WinRate(cards, decks, players[row], players[column], matches));
            Console.WriteLine(
                $"{row + 1, 2} {players[row]?.Name ?? Random, -17}{string.Concat(players.Select((_, column) => column == row ? "     –" : $"{shares[row, column], 6:0.0}"))}"
            );
        }
    }

    /// <summary>Returns the percentage of matches that <paramref name="one"/> wins. A null profile is a random bot.</summary>
    public static double WinRate(CardsAsset cards, DeckAsset[] decks, AIProfile? one, AIProfile? other, int matches)
    {
        var wins = 0;
        ParallelMatches.Play(
            cards,
            matches,
            match =>
            {
                // Two matches in a row are dealt by the same random generator, and each side begins one.
                var random = new RandomEntry(match / 2);
                var deck = decks[match / 2 % decks.Length];
                var first = match % 2;
                var board = new Board { Random = random };
                board.EventLog.KeepsEvents = false;
                board.Controllers.AddRange(first == 0 ? [Seat(one), Seat(other)] : [Seat(other), Seat(one)]);
                if (board.PlayToEnd().First().PlayerID == first)
                    Interlocked.Increment(ref wins);

                ScriptedSeat Seat(AIProfile? profile) =>
                    profile is null ? new RandomSeat(deck, random) : new AISeat(deck) { Profile = profile };
            }
        );
        return 100.0 * wins / matches;
    }
}
