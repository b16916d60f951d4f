/// <summary>
/// Plays matches with random decks on one board scene, without a window and in large steps. The number of a match decides its
/// decks, its course and who plays it.
/// </summary>
public sealed class BoardSoak : IDisposable
{
    private const double StepSeconds = 0.25;
    private const double MaxMatchSeconds = 3 * 3600;
    private const int MaxTurns = 100;

    /// <summary>Longer than any effect lives, so that what is left afterwards is a leak.</summary>
    private const double SettleSeconds = 4;

    private static readonly BoardCouch.Mode[] Modes = [BoardCouch.Mode.AIvAI, BoardCouch.Mode.VersusAI, BoardCouch.Mode.TwoPlayer];

    private readonly World world = new(randomSeed: 1);
    private readonly List<string> errors = [];

    /// <param name="cards">The cards to play with. Null uses the game's own.</param>
    public BoardSoak(CardsAsset? cards = null)
    {
        using var current = world.Enter();
        if (cards is not null)
            CardsAsset.Use(world, cards);
        world.Log.Written += (type, text, _) =>
        {
            // The match logs its course as warnings, so only those of the board count.
            if (type is LogType.Error or LogType.Exception or LogType.Assert || (type == LogType.Warning && text.StartsWith("UI")))
                errors.Add(text);
        };
        UIHelpers.bUIErrorLogging = true;
        world.Add(UIManager.Build());

        // Nothing is drawn, and a cache that slowly fills with blank faces would hide a leak.
        var blank = new PixelTexture(1, 1);
        foreach (var card in CardsAsset.Instance.AllCards)
            UICardManager.AddTexture(card.id, blank);
    }

    /// <summary>How often a side of the board was compared with the match.</summary>
    public int Refreshes { get; private set; }

    /// <inheritdoc cref="CheckedBoard.CorrectedCounts"/>
    public int CorrectedCounts { get; private set; }

    /// <summary>Plays one match to its end and returns what went wrong.</summary>
    public IReadOnlyList<string> Play(int number)
    {
        using var current = world.Enter();
        errors.Clear();
        var random = new Tarvel.RandomEntry(number);
        var host = new BoardCouch { mode = Modes[number % Modes.Length] };
        host.Board.Random = random;
        host.Board.TimeToShowEvents = MaxMatchSeconds; // With cards that trigger each other, one play can last for minutes.
        host.Board.decks = [RandomMatch.FindDeck(CardsAsset.Instance, random), RandomMatch.FindDeck(CardsAsset.Instance, random)];
        var view = new CheckedBoard(errors.Add);
        var match = world.Add(new SceneObject("Match") { Components = [view, host] });

        for (var seconds = 0.0; !host.Board.GameEnded && seconds < MaxMatchSeconds; seconds += StepSeconds)
        {
            world.Step(StepSeconds);
            // Two players whose cards bring each other back can play forever. One of them then gives up.
            if (host.Board.players.Any(static player => player.state.TurnsPlayed > MaxTurns))
                host.Board.OnForfeit(playerID: 0);
        }
        if (!host.Board.GameEnded)
            errors.Add("The match did not end");
        for (var seconds = 0.0; seconds < SettleSeconds; seconds += StepSeconds)
            world.Step(StepSeconds);

        var leftOver = UIManager.GetEffectLayer()!.Children.Concat(UIManager.GetHitMarkLayer()!.Children);
        errors.AddRange(leftOver.Select(static effect => $"An effect is left: {effect}"));
        Refreshes += view.Refreshes;
        CorrectedCounts += view.CorrectedCounts;
        match.DestroyNow();
        return [.. errors];
    }

    public void Dispose() => world.Dispose();
}
