/// <summary>A tracking module that takes every instance, and waits or loses one when a test says so.</summary>
internal sealed class FakeTracker : ITracking2d
{
    /// <summary>
    /// Incremented before use, so the first instance gets id 1 and ids are not reused after a loss.
    /// </summary>
    private int lastId;

    public bool IsWaiting { get; set; }

    /// <summary>The tracked instances, and whether each needs its marks.</summary>
    public Dictionary<TrackingId, bool> NeedsMarks { get; } = [];

    public static FakeTracker Install()
    {
        var tracker = new FakeTracker();
        // Registers the fake in the current world, so a test must have entered one before.
        World.Current.Set(new VisionLibrary { Tracking2d = tracker });
        return tracker;
    }

    public void provideTarget(
        TargetId targetId,
        int pixelWidth,
        int pixelHeight,
        float realWorldWidth,
        float realWorldHeight,
        int briskKeypointCount,
        ReadOnlySpan<byte> briskKeypoints,
        ReadOnlySpan<byte> rawImageFile
    ) { }

    public TrackingId addActiveTarget(TargetId targetId, FrameId frameId, in Homography homography)
    {
        // A new instance starts out needing its marks, until setActiveTargetNeedsMarkBits says
        // otherwise.
        NeedsMarks[(TrackingId)(++lastId)] = true;
        return (TrackingId)lastId;
    }

    public bool isWaitingForTracking() => IsWaiting;

    public bool getActiveTargetState(TrackingId trackingId, out Homography homography, MarkReadResult markReadResult)
    {
        // The pose is the identity even for a lost instance, and markReadResult is left untouched.
        // The return value tells whether the instance is still tracked.
        homography = Homography.Identity;
        return NeedsMarks.ContainsKey(trackingId);
    }

    /// <summary>
    /// Writing through the indexer also adds an id that is not in the dictionary.
    /// </summary>
    public void setActiveTargetNeedsMarkBits(TrackingId trackingId, bool needsMarkBits) => NeedsMarks[trackingId] = needsMarkBits;

    public bool getActiveTargetNeedsMarkBits(TrackingId trackingId) => NeedsMarks.GetValueOrDefault(trackingId);

    public void forceTargetLoss(TrackingId trackingId) => NeedsMarks.Remove(trackingId);
}
