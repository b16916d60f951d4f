/// <summary>
/// A game server and any number of clients, each in a world of its own, over a wire in memory. Nothing moves until
/// <see cref="Step"/>:
/// <code>
/// using var network = new TestNetwork(() => [new ScoreServer()], () => [new ScoreClient()]);
/// var ada = network.Join();
/// ada.Do&lt;ScoreClient&gt;(score => score.Add(3));
/// network.Step(2);
/// ada.Get&lt;ScoreClient&gt;().Points.ShouldBe(3);
/// </code>
/// </summary>
public sealed class TestNetwork : IDisposable
{
    public const int Port = 8888;

    private static readonly Lazy<LoginKeys> keys = new(static () => new LoginKeys(keySize: 1024)); // quick to make

    private readonly Func<NetworkBehaviour[]> clientHalves;
    private readonly List<TestClient> clients = [];

    /// <param name="serverHalves">Makes the behaviours that the server puts on each player's entity.</param>
    /// <param name="clientHalves">Makes those of the player's own client.</param>
    /// <param name="loginHandler">
    /// Asks for a login: <see cref="Connect"/> and <see cref="TestClient.Login"/> in place of <see cref="Join"/>.
    /// </param>
    /// <param name="isServerSeeded">False gives the server's world no random seed, as in the game.</param>
    public TestNetwork(
        Func<NetworkBehaviour[]> serverHalves,
        Func<NetworkBehaviour[]> clientHalves,
        NetworkLoginHandler? loginHandler = null,
        bool isServerSeeded = true
    )
    {
        this.clientHalves = clientHalves;
        World = MakeWorld(isServerSeeded);
        Server = World.AddServer(serverHalves, Port, loginHandler);
        if (loginHandler is not null)
            Server.ProvidePrivateKey(keys.Value.PrivateKey);
        Step();
    }

    /// <summary>The server's world.</summary>
    public World World { get; }

    public NetworkServer Server { get; }

    /// <summary>The in-memory transport. Tests can make it slow, lossy or silent.</summary>
    public MemoryTransport Wire { get; } = new();

    public IReadOnlyList<TestClient> Clients => clients;

    /// <summary>What any of the worlds has logged as an error.</summary>
    public List<string> Errors { get; } = [];

    /// <summary>Steps the server and then every client. A message sent in one frame arrives in the next.</summary>
    public void Step(int frames = 1, double seconds = 1 / 60.0)
    {
        for (; frames > 0; frames--)
        {
            World.Step(seconds);
            Wire.Step(seconds);
            foreach (var client in clients)
                client.World.Step(seconds);
        }
    }

    /// <summary>Steps until something holds. After 1,000 frames it gives up.</summary>
    public void StepUntil(Func<bool> condition)
    {
        for (var frame = 0; !condition(); frame++)
        {
            if (frame == 1000)
                throw new TimeoutException($"Not after {frame} frames. Errors: {string.Join("\n", Errors)}");
            Step();
        }
    }

    /// <summary>A client that is connected, but has no player yet.</summary>
    public TestClient Connect()
    {
        var client = new TestClient(this, MakeWorld(isSeeded: true), clientHalves);
        clients.Add(client);
        if (Server.netLoginHandler is not null)
            client.Client.providePublicKey(keys.Value.PublicKey);
        StepUntil(() => client.Client.IsConnected);
        return client;
    }

    /// <summary>A client with its player. Only for a server that asks for no login.</summary>
    public TestClient Join()
    {
        var client = Connect();
        StepUntil(() => client.Client.PlayerNetworkEntity != null);
        return client;
    }

    public void Dispose()
    {
        foreach (var client in clients)
            client.World.Dispose();
        World.Dispose();
    }

    private World MakeWorld(bool isSeeded)
    {
        var world = new World(randomSeed: isSeeded ? 1 : null);
        world.Log.Written += (type, text, _) =>
        {
            if (type is LogType.Error or LogType.Assert or LogType.Exception)
                Errors.Add(text);
        };
        world.Get<NetworkTransport>().Wire = Wire;
        return world;
    }
}
