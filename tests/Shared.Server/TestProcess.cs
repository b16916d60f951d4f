/// <summary>What would be one process: a world that can be stopped, killed and started again over the same data folder.</summary>
public abstract class TestProcess(TestCluster cluster, string dataFolder)
{
    private static readonly Resources SharedResources = new(Application.FindContent());

    /// <summary>Assets refer to cards, so worlds that share <see cref="SharedResources"/> must share the cards too.</summary>
    private static readonly CardsAsset SharedCards = CardFiles.Load(CardFiles.Folder);

    private bool isKilled;

    public TestCluster Cluster => cluster;

    /// <summary>The current run's world. Every start makes a new one.</summary>
    public World World { get; private set; } = null!;

    public bool IsRunning { get; private set; }

    /// <summary>While true, the process gets no frames, as if it hung.</summary>
    public bool IsFrozen { get; set; }

    /// <summary>The clock of the world. Null takes a manual one.</summary>
    public Clock? Clock { get; init; }

    /// <summary>Runs in the new world before every start, when its configurations have been read.</summary>
    public Action<World>? Configure { get; set; }

    /// <summary>Starts the process, and steps the cluster until it is ready or has failed.</summary>
    public void Start()
    {
        if (IsRunning)
            throw new InvalidOperationException("The process is running");
        isKilled = false;
        IsFrozen = false;
        World = CreateWorld();
        Do(() =>
        {
            DocStoreProvider.Instance.FlushToDisk = false;
            ReadConfigurations();
            Prepare();
            Configure?.Invoke(World);
            Boot();
        });
        IsRunning = true;
        cluster.StepUntil(() => !IsRunning || Get(() => IsReady));
    }

    /// <summary>Quits in order, as on SIGTERM, and steps the cluster until the process has ended.</summary>
    public void Stop()
    {
        World.Application.Quit();
        cluster.StepUntil(() => !IsRunning);
    }

    /// <summary>
    /// Ends the process at once, as on SIGKILL: it saves nothing more and sends nothing more over <see cref="TestCluster.Web"/>.
    /// </summary>
    public void Kill()
    {
        if (!IsRunning)
            return;
        IsRunning = false;
        isKilled = true;
        var filter = cluster.Web.Filter;
        cluster.Web.Filter = static _ => false;
        Do(static () =>
        {
            if (ServerShutdown.IsInstantiated)
                ServerShutdown.Instance.DestroyNow();
        });
        World.Dispose();
        cluster.Web.Filter = filter;
    }

    public void Restart()
    {
        Stop();
        Start();
    }

    /// <summary>Runs code in this process's world.</summary>
    public void Do(Action action)
    {
        using var current = World.Enter();
        action();
    }

    /// <inheritdoc cref="Do"/>
    public T Get<T>(Func<T> read)
    {
        using var current = World.Enter();
        return read();
    }

    /// <summary>
    /// Starts an operation in this world and steps the cluster until it calls back. A second callback is logged as an error.
    /// </summary>
    public T Call<T>(Action<Action<T>> operation)
    {
        List<T> results = [];
        Do(() =>
            operation(result =>
            {
                results.Add(result);
                if (results.Count > 1)
                    cluster.Record(LogType.Error, "An operation called back twice");
            })
        );
        cluster.StepUntil(() => results.Count > 0);
        return results[0];
    }

    protected abstract bool IsReady { get; }

    internal void Step(double seconds)
    {
        if (!IsRunning || IsFrozen)
            return;
        World.Step(seconds);
        if (!World.Application.HasEnded)
            return;
        IsRunning = false;
        World.Dispose();
    }

    /// <summary>Adapts the shipped configurations to the process's role.</summary>
    protected virtual void Prepare() { }

    protected abstract void Boot();

    /// <summary>Starts the configured roles as the program does, with an empty first scene.</summary>
    protected void BootRoles()
    {
        const string FirstScene = "First";
        ServerRoot.Declare(World);
        ClientRoot.Declare(World);
        if (!World.Scenes.IsDeclared(FirstScene))
            World.Scenes.Declare(FirstScene, static () => []);
        World.Add(new SceneObject("SharedLoader") { Components = [new SharedLoader { firstScene = FirstScene }] });
    }

    private World CreateWorld()
    {
        var world = new World(Clock, randomSeed: cluster.NextSeed());
        world.Clock.UtcNow = cluster.UtcNow;
        world.Application.PersistentFolder = dataFolder;
        world.Application.ConfigFolders.Add(TestKeys.Folder);
        world.Resources = SharedResources;
        CardsAsset.Use(world, SharedCards);
        world.Get<ProcessEnvironment>().Read = static _ => null;
        world.Get<NetworkTransport>().Wire = cluster.Wire;
        if (!cluster.UsesSockets)
            world.Get<WebTransport>().Current = cluster.Web;
        world.Log.Written += (type, text, _) =>
        {
            if (!isKilled)
                cluster.Record(type, text);
        };
        return world;
    }

    private void ReadConfigurations()
    {
        World.Get<ServerNetworkConfig>().ReadFromFiles();
        World.Get<ClientNetworkConfig>().ReadFromFiles();
        World.Get<SharedNetworkConfig>().ReadFromFiles();
        World.Get<ServerSystemConfig>().ReadFromFiles();
        World.Get<ClientSystemConfig>().ReadFromFiles();
        World.Get<SharedSystemConfig>().ReadFromFiles();
        World.Get<NetworkServiceConfig>().ReadFromFiles();
    }
}
