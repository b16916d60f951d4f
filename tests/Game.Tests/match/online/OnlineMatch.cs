/// <summary>A server and its players' clients in one match, each in its own world of this process.</summary>
public sealed class OnlineMatch : IDisposable
{
    private readonly MatchmakingType type;
    private readonly int people;
    private readonly CardsAsset cards;

    /// <param name="cards">The card set for random decks. Null plays the decks Mountain and Storm.</param>
    public OnlineMatch(MatchmakingType type = MatchmakingType.Ranked, int people = 2, int? randomSeed = 5, CardsAsset? cards = null)
    {
        this.type = type;
        this.people = people;
        Network = new(() => [], () => [], isServerSeeded: randomSeed is not null);
        using var _ = Network.World.Enter();
        if (cards is not null)
            CardsAsset.Use(Network.World, cards);
        this.cards = CardsAsset.Instance;
        Table = new MatchTable(Network.Server, randomSeed is { } seed ? new RandomEntry(seed) : null);
        Board.EventLog.Writer = (_, line) => Lines.Add(line);
    }

    public TestNetwork Network { get; }

    public MatchTable Table { get; }

    public Board Board => Table.Board;

    public List<TestClient> Players { get; } = [];

    public List<string> Lines { get; } = [];

    /// <summary>Creates the board of a player's client.</summary>
    public Func<int, RecordingBoard> MakeBoard { get; init; } = static _ => new RecordingBoard();

    public TutorialMatch Tutorial { get; init; }

    /// <summary>Chooses the players' actions. Returning null leaves the request unanswered.</summary>
    public Func<RecordingBoard, (Player.ActionType, int)?> Act { get; set; } = RecordingBoard.FirstPlayable;

    /// <summary>All boards are up when this returns.</summary>
    public OnlineMatch Start()
    {
        for (var seat = 0; seat < people; seat++)
            Players.Add(Join(seat));
        SeatPlayers();
        StepUntil(() => Board.Controllers.TrueForAll(static seat => seat.Ready));
        return this;
    }

    /// <summary>Starts the match for <see cref="Players"/> without running a frame.</summary>
    public void SeatPlayers()
    {
        string[] names =
            Tutorial == TutorialMatch.None
                ? ["Mountain", "Storm"]
                : [TutorialConfig.playerDecks[(int)Tutorial - 1], TutorialConfig.aiDecks[(int)Tutorial - 1]];
        using (Network.World.Enter())
        {
            var random = new RandomEntry(Board.Random.Seed);
            IDeck[] decks = [.. names.Select(name => cards.TryGetValue(name, out var deck) ? deck : RandomMatch.FindDeck(cards, random))];
            Table.Start([.. Players.Select(static player => player.OnServer.networkEntity!)], decks, type, Tutorial);
        }
    }

    public RecordingBoard View(int player) => Players[player].Client.PlayerNetworkEntity!.Object.GetInChildren<RecordingBoard>()!;

    /// <summary>Disconnects a player's client.</summary>
    public void Kill(int player)
    {
        using var _ = Players[player].World.Enter();
        Players[player].Client.Disconnect(DisconnectReason.CLIENT_LOGOUT);
    }

    public void ComeBack(int player)
    {
        Players[player] = Join(player);
        using var _ = Network.World.Enter();
        Table.Rejoin(Players[player].OnServer.networkEntity!, player);
    }

    public void StepToEnd() => StepUntil(() => Board.GameEnded);

    public void StepUntil(Func<bool> condition)
    {
        for (var frame = 0; !condition(); frame++)
        {
            if (frame == 50_000)
                throw new TimeoutException($"The match hangs. {string.Join("\n", Network.Errors)}");
            Network.Step(1, 0.25);
        }
    }

    public void Dispose()
    {
        Board.ShutDown();
        Network.Dispose();
    }

    public TestClient Join(int seat)
    {
        var client = Network.Join();
        CardsAsset.Use(client.World, cards);
        client.World.UseRecordingBoards(() =>
        {
            var board = MakeBoard(seat);
            board.Act = board => Act(board);
            return board;
        });
        using var _ = client.World.Enter();
        client.Client.PlayerNetworkEntity!.AddNetworkBehaviour<BoardClient>();
        return client;
    }
}
