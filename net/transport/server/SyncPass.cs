namespace Tarvel;

/// <summary>
/// Collects what must wait until all updates are queued. Game code that ran between writing and committing a state would
/// have its changes committed without ever being sent.
/// </summary>
internal sealed class SyncPass
{
    private static readonly Logger logger = Logging.GetLogger(typeof(NetworkServer));

    private readonly List<NetworkBehaviour> sentBehaviours = [];
    private readonly List<Action> callbacks = [];

    /// <summary>Connections that have missed an update. Their copies can never be right again.</summary>
    public Dictionary<NetworkConnection, DisconnectReason> LostConnections { get; } = [];

    public void AddSent(EntityChanges changes) => sentBehaviours.AddRange(changes.Sent);

    /// <summary>Commits every sent behaviour. Runs no game code.</summary>
    public void Commit()
    {
        foreach (var behaviour in sentBehaviours)
            if (behaviour.Commit() is { } callback)
                callbacks.Add(callback);
        sentBehaviours.Clear();
    }

    /// <summary>Drops the lost connections, then runs the callbacks: a client that missed a state must not get its reply.</summary>
    public void Finish()
    {
        foreach (var (connection, reason) in LostConnections)
            connection.Disconnect(reason);
        LostConnections.Clear();

        foreach (var callback in callbacks)
            logger.Raise(callback);
        callbacks.Clear();
    }
}
