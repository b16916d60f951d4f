using System.Diagnostics;

/// <summary>
/// Plays AI against AI on one thread with every pair of decks, and measures decision times and matches per second.
/// </summary>
internal static class AIBenchmark
{
    private const int WarmUp = 300;
    private const int Matches = 3_000;

    public static void Run()
    {
        using var world = new World();
        using var current = world.Enter();
        var errors = 0;
        world.Log.Written += (type, _, _) => errors += type == LogType.Log ? 0 : 1;
        var cards = CardsAsset.Instance;
        Play(cards, WarmUp, []);

        var decisions = new List<double>(Matches * 50);
        var time = Stopwatch.StartNew();
        Play(cards, Matches, decisions);
        var seconds = time.Elapsed.TotalSeconds;
        decisions.Sort();
        Figures.Print("errors", errors);
        Figures.Print("median_decision_ms", decisions[decisions.Count / 2]);
        Figures.Print("worst_decision_ms", decisions[^1]);
        Figures.Print("matches_per_second", Matches / seconds);
    }

    private static void Play(CardsAsset cards, int matches, List<double> decisions)
    {
        for (var i = 0; i < matches; i++)
        {
            var board = new Board { Random = new RandomEntry(i) };
            board.EventLog.KeepsEvents = false;
            board.Controllers.AddRange([
                new Timed(cards[i % cards.Count], decisions),
                new Timed(cards[i / cards.Count % cards.Count], decisions),
            ]);
            board.PlayToEnd();
        }
    }

    private sealed class Timed(IDeck deck, List<double> decisions) : AISeat(deck)
    {
        public override (Player.ActionType Action, int Card) Act(Player player)
        {
            var start = Stopwatch.GetTimestamp();
            var action = base.Act(player);
            decisions.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            return action;
        }
    }
}
