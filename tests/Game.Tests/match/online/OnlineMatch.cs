/// <summary>
/// A match on a server between people on machines of their own, all in this process. What the match table of a server will
/// do stands here in short: it seats the players, tells the match who leaves, and lets them come back.
/// </summary>
public sealed class OnlineMatch : IActiveMatch, IDisposable
{
    private readonly MatchmakingType type;
    private readonly BoardServer host = new();
    private readonly CardsAsset cards;

    /// <param name="cards">Without any people play the decks Mountain and Storm, else what the dice find.</param>
    public OnlineMatch(MatchmakingType type = MatchmakingType.Ranked, int people = 2, int diceSeed = 5, CardsAsset? cards = null)
    {
        this.type = type;
        using var _ = Network.World.Enter();
        if (cards is not null) CardsAsset.Use(Network.World, cards);
        this.cards = CardsAsset.Instance;
        Board.Dice = new RandomEntry(diceSeed);
        Board.EventLog.Writer = (_, line) => Lines.Add(line);
        Network.World.Add(new SceneObject("Board") { Components = [host] });
        Network.Server.OnPlayerDestroyed += player =>
        {
            if (player.Object.Get<ServerController>() is { } seat && !Board.GameEnded) Board.PlayerLeft(seat.ID);
        };
        for (var seat = 0; seat < people; seat++) Players.Add(Join(seat));
    }

    public event Action<int, Emote>? OnEmoteReceived;

    public TestNetwork Network { get; } = new(() => [], () => []);

    public Board Board => host.Board;

    public List<TestClient> Players { get; } = [];

    public List<string> Lines { get; } = [];

    public List<string> Messages { get; } = [];

    /// <summary>Makes the board of a player's machine.</summary>
    public Func<int, RecordingBoard> MakeBoard { get; init; } = static _ => new RecordingBoard();

    /// <summary>What the people do.</summary>
    public Func<RecordingBoard, (Player.ActionType, int)?> Act { get; set; } = FirstPlayable;

    public string? LobbyId => null;

    public static (Player.ActionType, int)? FirstPlayable(RecordingBoard board)
    {
        for (var i = 0; i < board.Playability.Count; i++)
            if (board.Playability[i] != PlayableStatus.CannotPlay) return (Player.ActionType.Play, board.Sides[board.CurrentPlayer].hand[i].ID);
        return (Player.ActionType.Draw, 0);
    }

    /// <summary>People take the first seats, AIs the others. All boards are up when this returns.</summary>
    public OnlineMatch Start()
    {
        Seat();
        StepUntil(() => Board.Controllers.TrueForAll(static seat => seat.Ready));
        return this;
    }

    private void Seat()
    {
        using var _ = Network.World.Enter();
        List<IController> seats = [.. Players.Select(player => (IController)player.OnServer.networkEntity!.AddNetworkBehaviour<ServerController>())];
        while (seats.Count < 2) seats.Add(host.Object.Add<AIController>());
        var dice = new RandomEntry(Board.Dice.Seed);
        for (var i = 0; i < seats.Count; i++)
            (seats[i].ID, seats[i].Name, seats[i].Deck) = (i, $"Ada {i}", cards.TryGetValue(i == 0 ? "Mountain" : "Storm", out var deck) ? deck : DiceMatch.FindDeck(cards, dice));
        host.SetControllers(seats);
        host.StartGame(type, 0, this, 0);
    }

    public RecordingBoard View(int player) => Players[player].Client.PlayerNetworkEntity!.Object.GetInChildren<RecordingBoard>()!;

    /// <summary>The machine of a player is gone, without a word.</summary>
    public void Kill(int player)
    {
        using var _ = Players[player].World.Enter();
        Players[player].Client.Disconnect(DisconnectReason.CLIENT_LOGOUT);
    }

    public void ComeBack(int player)
    {
        Players[player] = Join(player);
        using var _ = Network.World.Enter();
        host.Rejoin(Players[player].OnServer.networkEntity!.Object, player);
    }

    public void StepToEnd() => StepUntil(() => Board.GameEnded);

    public void StepUntil(Func<bool> isSo)
    {
        for (var frame = 0; !isSo(); frame++)
        {
            if (frame == 50_000) throw new TimeoutException($"The match hangs. {string.Join("\n", Network.Errors)}");
            Network.Step(1, 0.25);
        }
    }

    public void Greet(int seat, Emote emote) => OnEmoteReceived?.Invoke(seat, emote);

    public void SendEmoteMessage(int sourcePlayerControllerId, Emote emote) => Messages.Add($"{sourcePlayerControllerId} says {emote}");

    public void SendCardInteraction(int sourcePlayerControllerId) => Messages.Add($"{sourcePlayerControllerId} touches its hand");

    public void SendBuffInteraction(int sourcePlayerControllerId, int buffPlayerIndex, int runtimeId, int assetId) => Messages.Add($"{sourcePlayerControllerId} touches a buff of {buffPlayerIndex}");

    public void SendHeroInteraction(int sourcePlayerControllerId, int heroIndex) => Messages.Add($"{sourcePlayerControllerId} touches hero {heroIndex}");

    public void Dispose()
    {
        Board.ShutDown();
        Network.Dispose();
    }

    private TestClient Join(int seat)
    {
        var client = Network.Join();
        CardsAsset.Use(client.World, cards);
        client.World.Scenes.Declare("GameBoardAPITester2", static () => []);
        client.World.Resources.Add(new Template("UIBoard", () =>
        {
            var board = MakeBoard(seat);
            board.Act = board => Act(board);
            return new SceneObject { Components = [board] };
        }), "UIBoard");
        using var _ = client.World.Enter();
        client.Client.PlayerNetworkEntity!.AddNetworkBehaviour<BoardClient>();
        return client;
    }
}
