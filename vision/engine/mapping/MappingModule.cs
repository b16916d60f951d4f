namespace Tarvel.Vision;

/// <summary>
/// Tracks the camera in every frame, and has the program wait for the pose. A frame that comes while it is busy is skipped.
/// </summary>
internal sealed class MappingModule : EngineModule, IMapping3d
{
    private readonly MappingSettings settings = new();
    private readonly VisualiserCalls visualiser;
    private readonly LocalMapper mapper;
    private CameraTracker tracker;

    /// <summary>What the program reads. The tracker can replace its own report at any time, even between a count and its items.</summary>
    private TrackerReport report = new();

    public MappingModule(VisionEngine engine)
        : base(engine, ModuleType.MAPPING3D)
    {
        visualiser = new VisualiserCalls(settings);
        mapper = new LocalMapper(engine, Map, settings);
        tracker = new CameraTracker(Map, settings, mapper, visualiser);
    }

    public MapStore Map { get; } = new();

    public override IReadOnlyList<Setting> Settings => settings.All;

    public override bool IsHoldingFrame => IsBusy;

    /// <summary>Waits for both threads. The caller must not hold the map's lock, since they need it.</summary>
    public void WaitUntilIdle()
    {
        WaitForJob();
        mapper.WaitUntilIdle();
    }

    /// <summary>Waits for both threads. Afterwards the camera is lost, and looks for its place in the new map.</summary>
    public void ReplaceMap(MapStore other)
    {
        WaitUntilIdle();
        lock (Map.Gate)
            Map.ReplaceWith(other);
        tracker = new CameraTracker(Map, settings, mapper, visualiser);
        report = tracker.Report;
    }

    public void loadBagOfWordsVocabulary(ReadOnlySpan<byte> bytes) => mapper.Vocabulary = Vocabulary.Read(bytes);

    public bool isBagOfWordsVocabularyLoaded() => mapper.Vocabulary is not null;

    public bool getCurrentCameraPose(out Vector3d position, out Matrix33d cameraToWorld, out CameraIntrinsics intrinsics)
    {
        CollectReport();
        intrinsics = Core.LatestFrame?.Intrinsics ?? default;
        var pose = report.FrameId == Core.LatestFrame?.Id ? report.Pose : null;
        return pose.TrySplit(out position, out cameraToWorld);
    }

    public FrameId trackingthread_getFirstInitialisationFrameId() => report.FirstInitialisation;

    public FrameId trackingthread_getFirstInitialisationOldestFrameId() => report.FirstInitialisationOldest;

    public FrameId trackingthread_getLastInitialisationFrameId() => report.LastInitialisation;

    public int trackingthread_getFlowPointCount() => report.FlowPoints.Length;

    public int trackingthread_get3dFlowPointCount() => report.FlowPoints.Count(static point => point.State == FlowPointState._3d);

    public float trackingthread_getFlowPointAverageParallax() => report.AverageParallaxPixels;

    public float trackingthread_getFlowPointAverageAge() => report.AverageAgeFrames;

    public int getMappingThreadQueueSize() => mapper.QueueSize;

    public int getMappingThreadRecentAverageThreadRunDuration() => (int)MathF.Ceiling(mapper.RecentMilliseconds);

    public int getTrackedMapPointCount() => report.TrackedIds.Length;

    public FrameId getLastAttemptedGlobalRelocalisationFrame() => report.LastAttemptedRelocalisation;

    public FrameId getLastSuccessfulGlobalRelocalisationFrame() => report.LastSuccessfulRelocalisation;

    public int trackingthread_getNumHistoricFrames() => report.History.Length;

    public bool trackingthread_getHistoricCameraPosition(
        int index,
        out Vector3d position,
        out Matrix33d rotation,
        out int flowPointsSeen,
        out int frameId
    )
    {
        var frame = report.History.ElementAtOrDefault(index);
        flowPointsSeen = report.FlowPoints.Count(point => frame?.PositionOf(point.Serial) is not null);
        frameId = (int)(frame?.Id ?? FrameId.NoFrame);
        return (frame?.Pose).TrySplit(out position, out rotation);
    }

    public bool trackingthread_getCurrentCameraPosition(out Vector3d position, out Matrix33d rotation) =>
        report.Pose.TrySplit(out position, out rotation);

    public void trackingthread_getFlowPoint(
        int index,
        out Vector2 screenPosition,
        out float opticalError,
        out FlowPointState state,
        out float initOutlierRatio,
        out Vector3d worldPosition
    )
    {
        var point = report.FlowPoints[index];
        screenPosition = point.Position * report.Scale;
        opticalError = point.OpticalError;
        state = point.State;
        initOutlierRatio = point.InitOutlierRatio;
        worldPosition = point.WorldPosition.ToDouble();
    }

    public bool trackingthread_getHistoricFlowPointPosition(int historicFrameIndex, int flowPointIndex, out Vector2 screenPosition)
    {
        var frame = (uint)flowPointIndex < report.FlowPoints.Length ? report.History.ElementAtOrDefault(historicFrameIndex) : null;
        var position = frame?.PositionOf(report.FlowPoints[flowPointIndex].Serial);
        screenPosition = position * report.Scale ?? default;
        return position is not null;
    }

    public int getTrackedMapPointIdsIfArrayBigEnough(Span<MapPointId> ids) => report.TrackedIds.CopyIfFits(ids);

    public override void OnFrame(InputFrame frame)
    {
        if (IsBusy)
            return;
        CollectReport();
        StartJob("mappingFrame", [frame], () => tracker.Process(WorkingFrame.From(frame)));
    }

    protected override void Clear()
    {
        ReplaceMap(new MapStore());
        visualiser.Flush(reflection: null);
        mapper.Vocabulary = null;
        Map.ChangedKeyFrames.IsSubscribed = false;
        Map.ChangedPoints.IsSubscribed = false;
        Map.ChangedSurfaces.IsSubscribed = false;
    }

    private void CollectReport()
    {
        if (IsBusy)
            return;
        report = tracker.Report;
        visualiser.Flush(Core.Reflection);
    }
}
