/// <summary>Lets the <see cref="PointerPlayer"/> play matches with random decks against the AI, and counts its moves.</summary>
public static class PointerSoak
{
    /// <summary>Returns the exit code: 0 when no match stalled or logged an error.</summary>
    public static int Run(int matches, int first)
    {
        SortedDictionary<string, int> moves = [];
        var failed = 0;
        for (var number = first; number < first + matches; number++)
        {
            var player = new PointerPlayer(number);
            using var match = PointerMatch.WithRandomDecks(player, number);
            match.PlayToEnd();
            foreach (var fault in match.Errors.Take(3))
                Console.WriteLine($"match {number}: {fault}");

            failed += match.Errors.Count > 0 ? 1 : 0;
            foreach (var (move, count) in player.Moves)
                moves[move] = moves.GetValueOrDefault(move) + count;
        }

        foreach (var (move, count) in moves)
            Console.WriteLine($"{move}: {count}");
        Console.WriteLine($"failed_matches: {failed}");
        return failed == 0 ? 0 : 1;
    }
}
