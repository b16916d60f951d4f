namespace Tarvel;

/// <summary>Reports each tracked instance once a frame, in the order in which they were added, until the engine loses it.</summary>
public sealed class Tracking2dBehaviour : ModuleBehaviour
{
    private readonly List<TrackedTarget> trackedTargets = [];
    private readonly MarkReadResult cachedMarkReadResult = new();

    /// <summary>The cursor of the pass in <see cref="Execute"/>. It is a field because a handler may remove records meanwhile.</summary>
    private int nextTrackedTarget;

    public event Action<TrackingId, Target2d>? OnTargetAdded;

    public event Action<TrackingId, Target2d, Homography>? OnTargetTracked;

    /// <summary>The last event for this tracking id.</summary>
    public event Action<TrackingId, Target2d>? OnTargetLost;

    public static Tracking2dBehaviour Instance => SceneInstance<Tracking2dBehaviour>.Get();

    public override ModuleType ModuleType => ModuleType.TRACKING2D;

    /// <summary>Null while the module is off.</summary>
    public Tracking2d? Tracking2d { get; private set; }

    public int maxConcurrentInstances
    {
        get;
        set => ChangeSetting(ref field, value);
    } = 3;

    public override void SetConfig()
    {
        VexilV.SetConfiguration(ModuleType, "maxConcurrentInstances", maxConcurrentInstances);
        base.SetConfig();
    }

    /// <returns><see cref="TrackingId.None"/> if the engine does not take the instance.</returns>
    public TrackingId AddActiveTarget(Target2d target, FrameId frameId, Homography homography)
    {
        var trackingId = Tracking2d!.AddActiveTarget(target.Id, frameId, homography);
        if (trackingId == TrackingId.None)
            return trackingId;
        trackedTargets.Add(new TrackedTarget(trackingId, target));
        OnTargetAdded?.Invoke(trackingId, target);
        return trackingId;
    }

    /// <param name="isWaiting">The engine has not finished the frame. Nothing was reported, and the pipeline must try again.</param>
    public void Execute(FrameId currentFrameId, out bool isWaiting)
    {
        var module = Tracking2d!;
        isWaiting = module.IsWaitingForTracking();
        if (isWaiting)
            return;

        nextTrackedTarget = 0;
        while (nextTrackedTarget < trackedTargets.Count)
        {
            var (trackingId, target) = trackedTargets[nextTrackedTarget];
            if (!module.GetActiveTargetState(trackingId, out var homography, cachedMarkReadResult))
            {
                Lose(nextTrackedTarget);
                continue;
            }
            nextTrackedTarget++;
            OnTargetTracked?.Invoke(trackingId, target, homography);
            if (IsRunning<MarkReader2dBehaviour>())
                MarkReader2dBehaviour.Instance.TargetMarksRead(trackingId, target, homography, cachedMarkReadResult);
        }
    }

    /// <param name="immediateCallback">Raise <see cref="OnTargetLost"/> within this call, not in the next frame.</param>
    public void ForceTargetLoss(TrackingId trackingId, bool immediateCallback)
    {
        Tracking2d?.ForceTargetLoss(trackingId);
        var index = trackedTargets.FindIndex(record => record.trackingId == trackingId);
        if (immediateCallback && index >= 0)
            Lose(index);
    }

    protected override void Startup()
    {
        SceneInstance<Tracking2dBehaviour>.Set(this);
        Tracking2d = VexilV.EnableModule<Tracking2d>(ModuleType);
        SetConfig();
    }

    protected override void Shutdown()
    {
        while (trackedTargets.Count > 0)
            Lose(trackedTargets.Count - 1);
        if (Tracking2d is not null)
            VexilV.DisableModule(ModuleType);
        Tracking2d = null;
    }

    // The record goes before the event is raised, so that the list is consistent whatever a handler does.
    private void Lose(int index)
    {
        var (trackingId, target) = trackedTargets[index];
        trackedTargets.RemoveAt(index);
        if (index < nextTrackedTarget)
            nextTrackedTarget--;
        OnTargetLost?.Invoke(trackingId, target);
    }

    private readonly record struct TrackedTarget(TrackingId trackingId, Target2d target);
}
