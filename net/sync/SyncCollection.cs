namespace Tarvel;

/// <summary>What arrays, dictionaries and sets have in common.</summary>
/// <param name="trackChanges">True on the server's half, false on a client's.</param>
/// <param name="disableElementCallbacksOnInitialSync">Spares the events of single elements when the first state arrives.</param>
public abstract class SyncCollection(bool trackChanges, bool disableElementCallbacksOnInitialSync) : AutoSyncable
{
    private static readonly Logger logger = Logging.GetLogger(typeof(AutoSyncable));

    public bool TrackChanges { get; private protected set; } = trackChanges;

    public bool DisableElementCallbacksOnInitialSync => disableElementCallbacksOnInitialSync;

    /// <summary>A whole state has arrived, now or earlier.</summary>
    public bool ReceivedInitialSync { get; private set; }

    /// <summary>After each whole state that arrived.</summary>
    public event Action? OnInitialSync;

    /// <summary>After each state or change that arrived and held anything.</summary>
    public event Action? OnModified;

    /// <summary>Whether the events of single elements are raised now.</summary>
    private protected bool TellsElements => !disableElementCallbacksOnInitialSync || ReceivedInitialSync;

    private protected void InitialSyncIsDone()
    {
        ReceivedInitialSync = true;
        logger.Raise(OnInitialSync);
    }

    private protected void Modified() => logger.Raise(OnModified);

    /// <summary>A handler that fails must not keep the rest of a received state from being read.</summary>
    private protected static void Raise<THandler, TArgs>(THandler? handlers, TArgs args, Action<THandler, TArgs> call)
        where THandler : Delegate => logger.Raise(handlers, args, call);
}
