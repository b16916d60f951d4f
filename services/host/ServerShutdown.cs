namespace Tarvel.Infrastructure;

/// <summary>Shuts the server down in order. <see cref="Application.Quit"/> starts it too, and the process lives until it is complete.</summary>
public sealed class ServerShutdown : MonoSingleton<ServerShutdown>
{
    private static readonly Logger logger = Logging.GetLogger(typeof(ServerShutdown));

    private bool isComplete;

    public event Action? OnAboutToDisconnectPlayers;

    public event Action? OnAfterDisconnectedPlayers;

    /// <summary>Asked every frame after the players were disconnected, until every check returns true. One that throws counts as true.</summary>
    public event Func<bool>? IsReadyToShutdown;

    /// <summary>Raised when every check has passed, while the links to the services are still open.</summary>
    public event Action? OnReadyToShutdown;

    public bool IsShuttingDown { get; private set; }

    /// <summary>Each logout saves a profile. Thousands in one frame would alarm the watchdog and time out the links to the services.</summary>
    public int MaxDisconnectsPerFrame { get; set; } = 250;

    /// <summary>Starts the shutdown. If it has started already, this does nothing and the callback never runs.</summary>
    public void RequestShutdown(Action? onShutdownOperationsComplete = null)
    {
        if (!IsShuttingDown)
            Run(RunShutdown(onShutdownOperationsComplete));
    }

    protected override void OnCreated() => World.Application.WantsToQuit += ShutDownBeforeQuitting;

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        World.Application.WantsToQuit -= ShutDownBeforeQuitting;
    }

    private bool ShutDownBeforeQuitting()
    {
        RequestShutdown();
        return isComplete;
    }

    private IEnumerator<Wait?> RunShutdown(Action? onShutdownOperationsComplete)
    {
        logger.Log("Starting shutdown process");
        var host = NetworkServices.IsInstantiated ? NetworkServices.Instance : null;
        logger.Raise(() => host?.VOZWebSocketServer?.StopServer());
        IsShuttingDown = true;

        OnAboutToDisconnectPlayers.InvokeAndLogExceptions();
        yield return null; // A client in this process quits in the same frame, and its last calls arrive in the next one.
        if (NetworkServer.IsInstantiated)
        {
            var server = NetworkServer.Instance;
            foreach (var group in server.AllConnections.ToArray().Chunk(MaxDisconnectsPerFrame).SkipLast(1))
            {
                foreach (var connection in group.Where(static connection => connection.IsConnected))
                    logger.Raise(connection.Disconnect, DisconnectReason.DISCONNECT_ALL);
                yield return null;
            }

            // The last group, and whoever has connected meanwhile.
            logger.Raise(server.DisconnectAll);
        }
        OnAfterDisconnectedPlayers.InvokeAndLogExceptions();

        while (!PollReadiness())
            yield return null;

        OnReadyToShutdown.InvokeAndLogExceptions();
        logger.Raise(() => host?.Quit());
        isComplete = true;
        World.Application.Quit();
        onShutdownOperationsComplete.InvokeAndLogExceptions();
        logger.Log("Shutdown complete");
    }

    private bool PollReadiness()
    {
        foreach (var check in Delegate.EnumerateInvocationList(IsReadyToShutdown))
        {
            try
            {
                if (!check())
                    return false;
            }
            catch (Exception exception)
            {
                logger.LogException(exception);
            }
        }
        return true;
    }
}
