namespace Tarvel;

/// <summary>
/// Copies one kind of the map's entries into the program, and can show each as a scene object. It reads in blocks until the
/// frame's time is spent, so a large map takes several frames.
/// </summary>
public abstract class MapMirror : Component
{
    private Mapping3d? mirrored;
    private double deadlineSeconds;

    public required Mapping3dBehaviour mapping3dBehaviour { get; set; }

    /// <summary>The time budget of one frame. It is checked only between blocks, so it can be exceeded.</summary>
    public float maxSyncTimeMillis { get; set; } = 10;

    /// <summary>Whether the requested level is above none.</summary>
    protected abstract bool IsWanted { get; }

    protected bool HasTimeLeft => Clock.RealTime < deadlineSeconds;

    /// <summary>Returns an array of at least a length: the given one if it is long enough.</summary>
    protected static T[] AtLeast<T>(T[]? array, int length) => array?.Length >= length ? array : new T[length];

    protected static T[] Exactly<T>(T[]? array, int length) => array?.Length == length ? array : new T[length];

    protected void StartBudget() => deadlineSeconds = Clock.RealTime + maxSyncTimeMillis * 0.001;

    protected abstract void Synchronise(Mapping3d mapping);

    /// <summary>Returns to the idle state, if the mirror is not in it.</summary>
    protected abstract void TidyUp();

    protected sealed override void OnUpdate()
    {
        // A module that was restarted has a new map, and knows nothing of our subscription.
        var wanted = IsWanted ? mapping3dBehaviour.Mapping3d : null;
        if (wanted != mirrored)
            TidyUp();
        mirrored = wanted;
        if (wanted is not null)
            Synchronise(wanted);
    }

    protected sealed override void OnDisabled() => TidyUp();
}
