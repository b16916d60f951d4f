using System.Diagnostics;

/// <summary>Whole random matches on one thread, each deck of the set against each other in turn.</summary>
internal static class RulesBenchmark
{
    private const int WarmUp = 2_000;
    private const int Rounds = 5;
    private const int Matches = 10_000;

    public static void Run()
    {
        using var world = new World();
        using var current = world.Enter();
        var errors = 0;
        world.Log.Written += (_, _, _) => errors++;
        var cards = CardsAsset.Instance;
        Play(cards, WarmUp, out _);

        var best = 0.0;
        var bytes = 0L;
        var turns = 0;
        for (var round = 0; round < Rounds; round++)
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            var time = Stopwatch.StartNew();
            Play(cards, Matches, out turns);
            best = Math.Max(best, Matches / time.Elapsed.TotalSeconds);
            bytes = (GC.GetAllocatedBytesForCurrentThread() - before) / Matches;
        }
        Console.WriteLine($"turns_per_match: {(double)turns / Matches:0.0}");
        Console.WriteLine($"errors: {errors}");
        Console.WriteLine($"matches_per_second: {best:0}");
        Console.WriteLine($"bytes_per_match: {bytes}");
    }

    private static void Play(CardsAsset cards, int matches, out int turns)
    {
        turns = 0;
        var random = new RandomEntry(1);
        for (var i = 0; i < matches; i++)
        {
            var board = new Board { Random = random };
            board.EventLog.KeepsEvents = false;
            board.Controllers.Add(new RandomSeat(cards[i % cards.Count], random));
            board.Controllers.Add(new RandomSeat(cards[i / cards.Count % cards.Count], random));
            board.PlayToEnd();
            foreach (var player in board.players)
                turns += player.state.TurnsPlayed;
        }
    }
}
