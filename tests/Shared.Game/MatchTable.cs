/// <summary>
/// A minimal version of a game server's match table. It seats the players, reports who leaves, and lets them rejoin. The emotes and
/// touches that players receive are recorded in <see cref="Messages"/>.
/// </summary>
public sealed class MatchTable : IMatchHost
{
    private readonly BoardServer host = new();

    /// <summary>Call it inside the server's world.</summary>
    /// <param name="random">Makes the match repeatable, its shuffles included. Null leaves it as on a real server.</param>
    public MatchTable(NetworkServer server, RandomEntry? random)
    {
        if (random is not null)
        {
            Board.Random = random;
            Board.ShufflesSecurely = false;
        }
        server.World.Add(new SceneObject("Board") { Components = [host] });
        server.OnPlayerDestroyed += player =>
        {
            if (player.Object.Get<ServerController>() is not { } seat || Board.GameEnded)
                return;
            Board.PlayerLeft(seat.ID);
            HasLeft?.Invoke(seat.ID);
        };
    }

    public event Action<int, EmoteType>? OnEmoteReceived;

    public event Action<int>? HasLeft;

    public Board Board => host.Board;

    public string? LobbyId => null;

    public List<string> Messages { get; } = [];

    /// <summary>People take the first seats, AIs the others.</summary>
    public void Start(
        IReadOnlyList<NetworkEntity> people,
        IReadOnlyList<IDeck> decks,
        MatchmakingType type,
        TutorialMatch tutorial = TutorialMatch.None
    )
    {
        List<IController> seats = [.. people.Select(static player => (IController)player.AddNetworkBehaviour<ServerController>())];
        while (seats.Count < decks.Count)
            seats.Add(host.Object.Add<AIController>());
        for (var i = 0; i < seats.Count; i++)
        {
            seats[i].ID = i;
            seats[i].Name = $"Ada {i}";
            seats[i].Deck = decks[i];
        }
        host.SetControllers(seats);
        host.StartGame(type, (int)tutorial, this, 0);
    }

    public void Rejoin(NetworkEntity player, int seat) => host.Rejoin(player.Object, seat);

    public void Greet(int seat, Emote emote) =>
        OnEmoteReceived?.Invoke(seat, host.World.Resources.Get<EmoteDatabase>()!.First(type => type.Id == (int)emote));

    public void SendEmoteMessage(int sourcePlayerControllerId, EmoteType emote) => Messages.Add($"{sourcePlayerControllerId} says {emote}");

    public void SendCardInteraction(int sourcePlayerControllerId) => Messages.Add($"{sourcePlayerControllerId} touches its hand");

    public void SendBuffInteraction(int sourcePlayerControllerId, int buffPlayerIndex, int runtimeId, int assetId) =>
        Messages.Add($"{sourcePlayerControllerId} touches a buff of {buffPlayerIndex}");

    public void SendHeroInteraction(int sourcePlayerControllerId, int heroIndex) =>
        Messages.Add($"{sourcePlayerControllerId} touches hero {heroIndex}");
}
