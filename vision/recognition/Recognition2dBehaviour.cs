namespace Tarvel;

/// <summary>Reads each search's results once, and hands the instances found to tracking and to the mark reader.</summary>
public sealed class Recognition2dBehaviour : ModuleBehaviour
{
    private const int NotSet = -1;

    // An older form of the three fractions. A value of 0 or more replaces its fraction when the component is created.
    public int minimumTargetRoughMatchesPercent = NotSet;
    public int minimumTargetFineMatchesPercent = NotSet;
    public int minimumTargetInliersPercent = NotSet;

    private readonly MarkReadResult cachedMarkReadResult = new();
    private FrameId lastResultsFrameId = FrameId.NoFrame;

    /// <summary>The frame that was searched, and how many <see cref="OnActiveInstance"/> events follow.</summary>
    public event Action<FrameId, int>? OnFrameAnalysed;

    /// <summary>The target is null if the target manager does not hold it.</summary>
    public event Action<FrameId, Target2d?, Recognition2d.ActiveInstance>? OnActiveInstance;

    public static Recognition2dBehaviour Instance => SceneInstance<Recognition2dBehaviour>.Get();

    public override ModuleType ModuleType => ModuleType.RECOGNITION2D;

    /// <summary>Null while the module is off.</summary>
    public Recognition2d? Recognition2d { get; private set; }

    public int maxInstancesPerAnalysedFrame
    {
        get;
        set => ChangeSetting(ref field, value);
    } = 3;

    /// <summary>
    /// A share of the features considered; the next two are shares of the rough matches. See
    /// <see cref="TargetMatchInformation"/>.
    /// </summary>
    public float minimumTargetRoughMatchesFraction
    {
        get;
        set => ChangeSetting(ref field, value);
    } = 0.05f;

    public float minimumTargetFineMatchesFraction
    {
        get;
        set => ChangeSetting(ref field, value);
    } = 0.1f;

    public float minimumTargetInliersFraction
    {
        get;
        set => ChangeSetting(ref field, value);
    } = 0.05f;

    public override void SetConfig()
    {
        VexilV.SetConfiguration(ModuleType, "maxInstancesPerAnalysedFrame", maxInstancesPerAnalysedFrame);
        VexilV.SetConfiguration(ModuleType, "minimumTargetRoughMatchesFraction", minimumTargetRoughMatchesFraction);
        VexilV.SetConfiguration(ModuleType, "minimumTargetFineMatchesFraction", minimumTargetFineMatchesFraction);
        VexilV.SetConfiguration(ModuleType, "minimumTargetInliersFraction", minimumTargetInliersFraction);
        base.SetConfig();
    }

    public void Execute()
    {
        var module = Recognition2d!;
        module.NotifyTracking2dFinished();
        module.LockResults();
        try
        {
            var frameId = module.GetResultsFrameId();
            if (frameId == lastResultsFrameId)
                return;
            lastResultsFrameId = frameId;
            var count = module.CountInstancesInInput();
            OnFrameAnalysed?.Invoke(frameId, count);
            // A handler may switch the vision object off.
            for (var index = 0; index < count && IsStarted; index++)
                HandleInstance(module, frameId, index);
            module.NotifyAllTrackingIdsProvided();
        }
        finally
        {
            module.UnlockResults();
        }
    }

    protected override void OnCreated()
    {
        minimumTargetRoughMatchesFraction = LegacyPercentToFraction(
            ref minimumTargetRoughMatchesPercent,
            minimumTargetRoughMatchesFraction
        );
        minimumTargetFineMatchesFraction = LegacyPercentToFraction(ref minimumTargetFineMatchesPercent, minimumTargetFineMatchesFraction);
        minimumTargetInliersFraction = LegacyPercentToFraction(ref minimumTargetInliersPercent, minimumTargetInliersFraction);
    }

    protected override void Startup()
    {
        SceneInstance<Recognition2dBehaviour>.Set(this);
        Recognition2d = VexilV.EnableModule<Recognition2d>(ModuleType);
        SetConfig();
    }

    protected override void Shutdown()
    {
        VexilV.DisableModule(ModuleType);
        Recognition2d = null;
        lastResultsFrameId = FrameId.NoFrame;
    }

    private static float LegacyPercentToFraction(ref int percent, float fraction)
    {
        if (percent < 0)
            return fraction;
        var upgraded = percent / 100f;
        percent = NotSet;
        return upgraded;
    }

    private void HandleInstance(Recognition2d module, FrameId frameId, int index)
    {
        var instance = module.GetInstanceInInput(index);
        var target = IsRunning<Target2dBehaviour>() ? Target2dBehaviour.Instance.TargetManager?.GetTarget(instance.targetId) : null;
        OnActiveInstance?.Invoke(frameId, target, instance);
        if (!instance.HasHomography || target is null)
            return;

        var trackingId = TrackingId.None;
        if (IsRunning<Tracking2dBehaviour>())
        {
            trackingId = Tracking2dBehaviour.Instance.AddActiveTarget(target, frameId, instance.homography);
            module.ProvideTrackingIdForInstance(index, trackingId);
        }
        if (IsRunning<MarkReader2dBehaviour>())
        {
            module.GetMarkReadResultForInstance(index, cachedMarkReadResult);
            MarkReader2dBehaviour.Instance.TargetMarksRead(trackingId, target, instance.homography, cachedMarkReadResult);
        }
    }
}
