using System.Security.Cryptography;

namespace Tarvel;

/// <summary>
/// Owns the clients of this process and hands each its messages. One is the active client, with which the player plays;
/// only tools have more.
/// </summary>
public sealed class NetworkClientFactory : MonoSingleton<NetworkClientFactory>
{
    private static readonly Logger logger = Logging.GetLogger(typeof(NetworkClientFactory));

    /// <summary>The parent object of the clients.</summary>
    public SceneObject? clientContainer;

    public Template? clientPrefab;

    private readonly Dictionary<int, NetworkClient> clientsById = [];
    private Random? clientIdRandomiser;
    private RSAParameters? publicKey;
    private int clientIdCounter;
    private bool ready;

    public event Action<NetworkClient>? OnClientCreated;

    public event Action<NetworkClient>? OnClientSwitched;

    public event Action<NetworkClient>? OnClientDestroyed;

    public bool EngineNetworkingInited { get; private set; }

    public NetworkClient? ActiveClient { get; private set; }

    public IEnumerable<NetworkClient> Clients => clientsById.Values;

    /// <summary>A new client, or null while the key for logins is still being read: ask again in a later frame.</summary>
    public NetworkClient? CreateNetworkClient()
    {
        if (!ready)
            return null;
        var id = NextClientId();
        var copy = (clientPrefab ?? throw new InvalidOperationException("There is no template for clients")).Instantiate(
            clientContainer ?? Object
        );
        copy.Name = $"Client{id}";
        var client = copy.Get<NetworkClient>()!;
        client.ClientId = id;
        if (publicKey is { } key)
            client.providePublicKey(key);
        clientsById.Add(id, client);
        ActiveClient ??= client;
        logger.Raise(OnClientCreated, client);
        return client;
    }

    public void DestroyNetworkClient(NetworkClient client)
    {
        if (IsActiveClient(client))
            ActiveClient = null;
        clientsById.Remove(client.ClientId);
        client.Disconnect(DisconnectReason.EDITOR_DESTROY_BUTTON);
        client.Object.DestroyNow();
        logger.Raise(OnClientDestroyed, client);
    }

    public NetworkClient? GetNetworkClient(NetworkConnection connection) =>
        Clients.FirstOrDefault(client => client.ServerConnection == connection);

    public void SwitchClient(NetworkClient client)
    {
        if (IsActiveClient(client))
            return;
        ActiveClient = client;
        logger.Raise(OnClientSwitched, client);
    }

    public bool IsActiveClient(NetworkClient client) => ReferenceEquals(client, ActiveClient);

    protected override void OnCreated()
    {
        EngineNetworkingInited = true;
        if (string.IsNullOrEmpty(ClientNetworkConfig.Instance.publicKeyName))
        {
            if (ServerNetworkConfig.Instance.isAvailable)
                publicKey = World.Get<LoginKeys>().PublicKey;
            ready = true;
            return;
        }
        var path = ClientNetworkConfig.Instance.FindFile(ClientNetworkConfig.Instance.publicKeyName);
        logger.Log($"Loading public RSA key from: {path}");
        AsyncLoader.LoadAsset(
            path,
            text =>
            {
                ready = true;
                if (text is not null)
                    publicKey = LoginKeys.ReadPublicKey(text);
            }
        );
    }

    protected override void OnUpdate()
    {
        foreach (var client in clientsById.Values.ToArray())
        {
            if (client.SocketId == -1)
                continue;
            if (World.Get<NetworkTransport>().Wire.IsHostRunning(client.SocketId))
                NetworkEventReceiver.Instance.Receive(client.SocketId);
            else
                client.Disconnect(DisconnectReason.TIMEOUT);
        }
    }

    private int NextClientId()
    {
        var config = ClientNetworkConfig.Instance;
        if (config.randomiseClientIds)
            return (clientIdRandomiser ??= new Random(Clock.UtcNow.Second)).Next();
        return config.clientIdOverride == -1 ? ++clientIdCounter : config.clientIdOverride;
    }
}
