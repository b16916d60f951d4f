namespace Tarvel;

/// <summary>
/// Starts the roles that the configuration enables: the server first, then the client. A handler added after its role has started
/// is called at once.
/// </summary>
public sealed class NetworkBootstrap : Component
{
    private static readonly Logger logger = Logging.GetLogger(typeof(NetworkBootstrap));

    private Action<bool>? onClientEnabled;
    private Action? onServerEnabled;
    private Action? onInitialised;
    private bool autoLoginClient;

    private sealed class Slot
    {
        public NetworkBootstrap? Instance;
    }

    /// <summary>The world's bootstrap. Null before <see cref="BootstrapNetwork"/>.</summary>
    public static NetworkBootstrap? Instance => World.Current.Get<Slot>().Instance;

    public bool IsClientEnabled { get; private set; }

    public bool IsServerEnabled { get; private set; }

    public bool IsInitialised { get; private set; }

    /// <summary>Raised when the client role has started, with whether the client should log in by itself.</summary>
    public event Action<bool> OnClientEnabled
    {
        add
        {
            onClientEnabled += value;
            if (IsClientEnabled)
                value(autoLoginClient);
        }
        remove => onClientEnabled -= value;
    }

    public event Action OnServerEnabled
    {
        add
        {
            onServerEnabled += value;
            if (IsServerEnabled)
                value();
        }
        remove => onServerEnabled -= value;
    }

    /// <summary>All roles of this process are up.</summary>
    public event Action OnInitialised
    {
        add
        {
            onInitialised += value;
            if (IsInitialised)
                value();
        }
        remove => onInitialised -= value;
    }

    /// <summary>Returns the bootstrap, and creates it if needed. The first caller decides whether it logs in automatically.</summary>
    public static NetworkBootstrap BootstrapNetwork(bool autoLoginClient)
    {
        if (Instance is { IsDestroyed: false } existing)
            return existing;
        var bootstrap = new NetworkBootstrap { autoLoginClient = autoLoginClient };
        World.Current.Add(new SceneObject("Network") { SurvivesSceneChange = true, Components = [new NetworkEventReceiver(), bootstrap] });
        return bootstrap;
    }

    public static void WhenClientEnabled(Action<bool> handler) => BootstrapNetwork(autoLoginClient: false).OnClientEnabled += handler;

    public void WhenServerEnabled(Action handler) => OnServerEnabled += handler;

    protected override void OnCreated() => World.Get<Slot>().Instance = this;

    protected override void OnStarted() => Run(BringUp());

    private IEnumerator<Wait?> BringUp()
    {
        var server = ServerNetworkConfig.Instance;
        var client = ClientNetworkConfig.Instance;
        var shared = SharedNetworkConfig.Instance;
        yield return Wait.Until(() => server.IsInitialised && client.IsInitialised && shared.IsInitialised);

        if (server.isAvailable)
        {
            foreach (var wait in Adopt("server", server.serverScenePath, server.ServerScene))
                yield return wait;
            IsServerEnabled = true;
            logger.Raise(onServerEnabled);
        }
        if (client.isAvailable)
        {
            foreach (var wait in Adopt("client", client.clientScenePath, client.ClientScene))
                yield return wait;
            IsClientEnabled = true;
            logger.Raise(onClientEnabled, autoLoginClient);
        }
        IsInitialised = true;
        logger.Raise(onInitialised);
    }

    /// <summary>Loads the scene of a role and takes its objects over, so that they outlive every scene.</summary>
    private IEnumerable<Wait?> Adopt(string role, string? path, string name)
    {
        if (path is null || (name != "" && World.Scenes.IsLoaded(name)))
            yield break;
        var loading = World.Scenes.LoadAdditive(name);
        if (loading.Scene is not { } scene)
            throw new InvalidOperationException($"Invalid {role} scene: {path}");
        yield return loading;
        foreach (var root in scene.Roots.ToArray())
            root.SetParent(Object, keepWorldPlacement: false);
        logger.Log($"Loaded {role} scene");
        World.Scenes.Unload(name);
    }
}
