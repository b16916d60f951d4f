/// <summary>Keeps a link to the service WebSocket of every game server that is registered with discovery.</summary>
public sealed class GameServerLinks(NetworkEnvironment environment) : Component
{
    private static readonly Logger logger = Logging.GetLogger(typeof(GameServerLinks));

    private readonly Dictionary<long, GameServerLink> links = [];

    /// <summary>Raised whenever a link opens, also after a reconnection.</summary>
    public event Action<GameServerLink>? Connected;

    /// <summary>Raised with the instance id of a server that has deregistered, or whose heartbeats have stopped.</summary>
    public event Action<long>? Lost;

    public IReadOnlyCollection<GameServerLink> All => links.Values;

    /// <summary>Returns null if no such server is registered.</summary>
    public GameServerLink? Find(long instanceId) => links.GetValueOrDefault(instanceId);

    internal void Track(AppInstance server)
    {
        if (links.TryGetValue(server.instanceId, out var known) && known.Instance.Url == server.Url)
        {
            known.Instance = server;
            return;
        }
        known?.Close();
        links[server.instanceId] = new GameServerLink(server, environment, link => logger.Raise(Connected, link));
    }

    internal void Remove(long instanceId)
    {
        if (!links.Remove(instanceId, out var link))
            return;
        link.Close();
        logger.Raise(Lost, instanceId);
    }

    protected override void OnUpdate()
    {
        foreach (var link in links.Values.ToArray())
            link.Update();
    }

    protected override void OnDestroyed()
    {
        foreach (var link in links.Values)
            link.Close();
    }
}
