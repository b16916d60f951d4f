using System.Collections.Concurrent;
using System.Diagnostics;
using System.Text;
using Events;

/// <summary>
/// Plays many matches between random bots, and reports how often each effect, trigger and condition was used, and all errors.
/// "tools/cards match" replays any of them by its number.
/// </summary>
public sealed class MatchReport
{
    /// <summary>
    /// One match in this many also records its events, to find errors in the log and the view. Recording takes most of a match's
    /// time.
    /// </summary>
    private const int MatchesPerLogged = 10;

    /// <summary>The turn limit for one player. Matches between random bots take about 15.</summary>
    private const int MaxTurns = 300;

    private static readonly Type[] Vocabulary =
    [
        typeof(EffectType),
        typeof(BespokeEffectType),
        typeof(TriggerType),
        typeof(ConditionType),
        typeof(CardEffectContainerFlags),
        typeof(CardTags),
    ];

    /// <summary>Values that no match can use: the empty ones, and a condition that never holds.</summary>
    private static readonly Enum[] NeverUsed = [EffectType.None, BespokeEffectType.None, CardTags.None, ConditionType.IsMultiplayer];

    private readonly EffectTally tally = new();
    private readonly ConcurrentQueue<string> errors = [];
    private readonly Stopwatch time = Stopwatch.StartNew();
    private int matches;
    private int turns;

    public IEnumerable<string> Errors => errors;

    public IEnumerable<Enum> Unused => Words.Where(word => tally[word] == 0);

    private static IEnumerable<Enum> Words => Vocabulary.SelectMany(static type => Enum.GetValues(type).Cast<Enum>()).Except(NeverUsed);

    public static MatchReport Of(CardsAsset cards, int matches)
    {
        var report = new MatchReport { matches = matches };
        ParallelMatches.RunWorkers(
            cards,
            matches,
            (world, seeds) =>
            {
                var currentSeed = 0;
                world.Log.Written += (type, text, _) =>
                {
                    if (type != LogType.Log)
                        report.errors.Enqueue($"match {currentSeed}: {text}");
                };
                var tally = new EffectTally();
                foreach (var seed in seeds)
                {
                    currentSeed = seed;
                    report.Play(cards, seed, tally);
                }
                lock (report.tally)
                    report.tally.Add(tally);
            }
        );
        report.time.Stop();
        return report;
    }

    public override string ToString()
    {
        var text = new StringBuilder();
        foreach (var type in Vocabulary)
        {
            text.AppendLine($"{type.Name}");
            foreach (var word in Words.Where(word => word.GetType() == type))
                text.AppendLine($"  {tally[word], 10:N0}  {word}");
        }
        text.AppendLine(
            $"{matches:N0} matches, {turns:N0} turns, {time.Elapsed.TotalSeconds:0.0} s; {Unused.Count()} words unused; {errors.Count} faults"
        );
        foreach (var fault in errors.Take(50))
            text.AppendLine(fault);
        return text.ToString();
    }

    private void Play(CardsAsset cards, int seed, EffectTally tally)
    {
        var board = RandomMatch.Create(cards, seed, (deck, random) => new CheckingSeat(deck, random), tally);
        board.EventLog.KeepsEvents = seed % MatchesPerLogged == 0;
        if (board.EventLog.KeepsEvents)
            board.EventLog.Writer = (level, line) =>
            {
                if (level == EventLog.VerboseLevel.Error)
                    errors.Enqueue($"match {seed}: {line.Trim()}");
            };
        try
        {
            board.PlayToEnd();
            Examine(board);
        }
        catch (Exception fault)
        {
            errors.Enqueue($"match {seed}: {fault}");
        }
        Interlocked.Add(ref turns, board.players.Sum(static player => player.state.TurnsPlayed));
    }

    private static void Examine(Board board)
    {
        if (board.players[0].state.TurnsPlayed > MaxTurns)
            throw new InvalidOperationException("The match does not end");
        foreach (var player in board.players)
            if (FindMisplacedCard(player.state) is { } fault)
                throw new InvalidOperationException($"Turn {player.state.TurnsPlayed} of seat {player.ID}: {fault}");
    }

    /// <summary>Checks that each card is in exactly one zone or store, and the hero in none. Returns the error, or null.</summary>
    private static string? FindMisplacedCard(PlayerState state)
    {
        var places = new List<string>[state.cardLookup.Count];
        for (var i = 0; i < places.Length; i++)
            places[i] = [];
        foreach (
            var (zone, name) in new[]
            {
                (state.m_Deck, "deck"),
                (state.m_Hand, "hand"),
                (state.m_DiscardPile, "discard pile"),
                (state.m_Items, "items"),
                (state.m_BuffsInPlay, "buffs"),
            }
        )
        foreach (var card in zone)
            places[card.ID].Add(state.Owns(card) ? name : $"{name} of another player");
        foreach (var holder in state.cardLookup)
        foreach (var stored in holder.CardStore)
            places[stored.ID].Add($"under {holder}");
        foreach (var card in state.cardLookup)
            if (places[card.ID].Count != (card == state.hero ? 0 : 1))
                return $"{card} lies in {(places[card.ID].Count == 0 ? "no place" : string.Join(" and ", places[card.ID]))}";
        return null;
    }

    /// <summary>A random bot that checks the board between actions.</summary>
    private sealed class CheckingSeat(IDeck deck, RandomEntry random) : RandomSeat(deck, random)
    {
        private ConsoleBoard? consoleBoard;

        public override object? ProcessEvents(IReadOnlyList<SyncableEvent> events, Action reply)
        {
            foreach (var it in events)
                consoleBoard?.Show(it);
            return base.ProcessEvents(events, reply);
        }

        public override (Player.ActionType Action, int Card) Act(Player player)
        {
            Examine(player.board);
            if (consoleBoard?.FindDifference() is { } difference)
                throw new InvalidOperationException($"Turn {player.state.TurnsPlayed} of seat {player.ID}: {difference}");
            if (player.board.EventLog.KeepsEvents)
                consoleBoard ??= new ConsoleBoard(player.board.players);
            var (action, id) = base.Act(player);
            if (action != Player.ActionType.Draw)
                foreach (var tag in Enum.GetValues<CardTags>())
                    if ((player.state.Find(id)!.Asset.m_CardBehaviour.m_Tags & tag) != 0)
                        player.board.Tally!.Count(tag);
            return (action, id);
        }
    }
}
