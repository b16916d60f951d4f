/// <summary>A match on a board without a window, which a <see cref="PointerPlayer"/> plays in large steps of a manual clock.</summary>
public sealed class PointerMatch : IDisposable
{
    public const double StepSeconds = 0.1;

    /// <summary>A match in which the rules have not moved for this long is stalled.</summary>
    private const double StallSeconds = 180;

    /// <summary>Below the match's own time limits, which would otherwise hide a question that cannot be answered.</summary>
    private const double AnswerSeconds = 25;

    private readonly World.Scope scope;
    private int logLines;

    /// <param name="createHost">Called inside the match's world.</param>
    public PointerMatch(PointerPlayer player, Func<BoardCouch> createHost)
    {
        scope = World.Enter();
        PrepareScreen(World, Errors);
        Host = createHost();
        Host.Board.EventLog.Writer = (_, _) => Interlocked.Increment(ref logLines);
        World.Add(BoardScene.LocalMatch(Host)).Add(player);
    }

    public World World { get; } = new(randomSeed: 1);

    public BoardCouch Host { get; }

    /// <summary>The errors that were logged, and a stall.</summary>
    public List<string> Errors { get; } = [];

    /// <summary>Gives a world a screen of the reference size, and collects its errors.</summary>
    public static void PrepareScreen(World world, List<string> errors)
    {
        using var current = world.Enter();
        world.Get<Screen>().Size = new Vector2(UIRoot.Width, UIRoot.Height);
        world.Log.Written += (type, text, _) =>
        {
            if (type is LogType.Error or LogType.Exception or LogType.Assert)
                errors.Add(text);
        };
    }

    /// <summary>A match against the AI with random decks of the whole card set. Its number decides the decks and the shuffles.</summary>
    public static PointerMatch WithRandomDecks(PointerPlayer player, int number, BoardCouch.Mode mode = BoardCouch.Mode.VersusAI) =>
        new(
            player,
            () =>
            {
                var random = new RandomEntry(number);
                IDeck[] decks = [RandomMatch.FindDeck(CardsAsset.Instance, random), RandomMatch.FindDeck(CardsAsset.Instance, random)];
                var host = new BoardCouch { mode = mode, decks = decks };
                host.Board.Random = random;
                return host;
            }
        );

    public void PlayToEnd()
    {
        var lastProgress = (Lines: logLines, World.Clock.Time);
        var askedSeconds = 0.0;
        while (!Host.Board.GameEnded)
        {
            World.Step(StepSeconds);
            askedSeconds = PointerPlayer.IsAsked && logLines == lastProgress.Lines ? askedSeconds + StepSeconds : 0;
            if (logLines != lastProgress.Lines)
                lastProgress = (logLines, World.Clock.Time);

            if (World.Clock.Time - lastProgress.Time > StallSeconds || askedSeconds > AnswerSeconds)
            {
                Errors.Add($"The match stalls with these dialogs open: {UIManager.GetDialogManager()!.GetOpenDialogs()}");
                return;
            }
        }
    }

    public void Dispose()
    {
        World.Dispose();
        scope.Dispose();
    }
}
