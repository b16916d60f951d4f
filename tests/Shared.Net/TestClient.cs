/// <summary>One player's client in a <see cref="TestNetwork"/>.</summary>
public sealed class TestClient
{
    private readonly TestNetwork network;

    internal TestClient(TestNetwork network, World world, Func<NetworkBehaviour[]> halves)
    {
        this.network = network;
        World = world;
        Client = world.AddClient(halves);
        using var _ = world.Enter();
        Client.Connect("127.0.0.1", TestNetwork.Port, (_, _) => { });
    }

    public World World { get; }

    public NetworkClient Client { get; }

    /// <summary>The server's end of this client's connection.</summary>
    public NetworkConnection OnServer =>
        network.Server.AllConnections.Single(connection => connection.networkEntity?.networkId == Client.PlayerNetworkEntity?.networkId);

    /// <summary>A half of the player's feature on this client. To call it, use <see cref="Do"/>.</summary>
    public T Get<T>()
        where T : class =>
        Client.PlayerNetworkEntity?.Object.Get<T>() ?? throw new InvalidOperationException($"The player has no {typeof(T).Name}");

    /// <summary>The server's half.</summary>
    public T GetOnServer<T>()
        where T : class =>
        OnServer.networkEntity!.Object.Get<T>() ?? throw new InvalidOperationException($"The server has no {typeof(T).Name}");

    /// <summary>Sends a login; the answer comes some frames later.</summary>
    public void Login(Action<NetworkWriter> write, Action<NetworkReader> onResult)
    {
        using var _ = World.Enter();
        Client.Login(write, onResult);
    }

    /// <summary>Runs an action with a client half, in this client's world.</summary>
    public void Do<T>(Action<T> action)
        where T : class
    {
        using var _ = World.Enter();
        action(Get<T>());
    }

    /// <summary>Runs an action with this player's server half, in the server's world.</summary>
    public void DoOnServer<T>(Action<T> action)
        where T : class
    {
        using var _ = network.World.Enter();
        action(GetOnServer<T>());
    }

    /// <summary>Returns this client's copy of another player's feature.</summary>
    public T See<T>(TestClient other)
        where T : class =>
        Client.TryGetNetworkEntityById(other.Client.PlayerNetworkEntity!.networkId, out var entity) && entity.Object.Get<T>() is { } half
            ? half
            : throw new InvalidOperationException("The other player is not visible here");
}
