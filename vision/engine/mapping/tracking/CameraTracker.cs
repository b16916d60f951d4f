namespace Tarvel.Vision;

/// <summary>The tracking thread's work on each frame: follow the camera in the map, or find it again, or start a map.</summary>
internal sealed class CameraTracker
{
    private const int MinTrackedPoints = 15;

    /// <summary>More than for tracking, since a wrong place would spoil the map.</summary>
    private const int MinRelocalisedPoints = 40;

    private readonly OpticalFlow flow = new();
    private readonly MapStore map;
    private readonly MappingSettings settings;
    private readonly PointTracking tracking;
    private readonly KeyFrameMaker keyFrames;
    private readonly Initialiser initialiser;
    private readonly Relocaliser relocaliser;

    /// <summary>Null while the camera is not tracked.</summary>
    private (IslandId Island, CameraPose Pose)? place;
    private int lostFrames;

    public CameraTracker(MapStore map, MappingSettings settings, LocalMapper mapper, VisualiserCalls visualiser)
    {
        this.map = map;
        this.settings = settings;
        tracking = new PointTracking(map, flow);
        keyFrames = new KeyFrameMaker(map, flow, mapper);
        initialiser = new Initialiser(map, flow, mapper, visualiser);
        relocaliser = new Relocaliser(map, mapper, visualiser);
    }

    public TrackerReport Report { get; private set; } = new();

    public void Process(WorkingFrame frame)
    {
        flow.Advance(frame.Image, settings.MaxPatchChange);
        if (place is var (island, pose))
            Track(frame, island, pose, MinTrackedPoints);
        if (place is null && map.IsInitialised)
            Relocalise(frame);
        if (place is null && (!map.IsInitialised || lostFrames > settings.LostFramesBeforeNewIsland))
            Initialise(frame);

        if (place is { } found)
        {
            lostFrames = 0;
            if (keyFrames.IsDue(found.Island, found.Pose))
                keyFrames.Add(frame, found.Island, found.Pose);
            flow.TryRemember(frame, found.Pose);
        }
        Publish(frame);
    }

    private void Track(WorkingFrame frame, IslandId island, CameraPose guess, int minPoints)
    {
        place = null;
        var view = tracking.Track(frame, island, new View(guess, frame.Camera));
        if (flow.Points.Count(static point => point.MapPoint is not null) >= minPoints)
            place = (island, view.Pose);
        else
            flow.Clear();
    }

    private void Relocalise(WorkingFrame frame)
    {
        var features = FeatureSet.Detect(frame.Image, settings);
        if (features.Features.Length < MinRelocalisedPoints)
            return;
        lostFrames++;
        Report = Report with { LastAttemptedRelocalisation = frame.Id };
        if (relocaliser.Guess(frame, features) is not { } guess)
            return;

        flow.Clear();
        lock (map.Gate)
        {
            foreach (var point in map.Points.Values)
                point.NextSearch = frame.Id;
        }
        Track(frame, guess.KeyFrame.Island, guess.View.Pose, MinRelocalisedPoints);
        if (place is not null)
            Report = Report with { LastSuccessfulRelocalisation = frame.Id };
    }

    private void Initialise(WorkingFrame frame)
    {
        if (initialiser.TryStart(frame) is not var (first, second))
            return;
        lock (map.Gate)
            place = (second.Island, second.View.Pose);
        keyFrames.AddCorners(frame, second);
        if (Report.FirstInitialisation == FrameId.NoFrame)
            Report = Report with { FirstInitialisation = frame.Id, FirstInitialisationOldest = first.FrameId };
        Report = Report with { LastInitialisation = frame.Id };
    }

    private void Publish(WorkingFrame frame)
    {
        FlowPointReport[] points;
        lock (map.Gate)
            points = [.. flow.Points.Select(Describe)];
        var oldest = flow.History.FirstOrDefault();
        var shifts = flow.Points.Select(point => (point.Position - oldest?.PositionOf(point.Serial))?.Length());
        Report = Report with
        {
            FrameId = frame.Id,
            Pose = place?.Pose,
            Scale = frame.Scale,
            FlowPoints = points,
            History = [.. flow.History],
            TrackedIds = [.. flow.Points.Select(static point => point.MapPoint?.Id).OfType<MapPointId>().Order()],
            AverageParallaxPixels = (shifts.Average() ?? 0) * frame.Scale,
            AverageAgeFrames = flow.Points.Select(point => (float)(frame.Id - point.FirstFrame)).DefaultIfEmpty().Average(),
        };
    }

    private static FlowPointReport Describe(FlowPoint point) =>
        new(
            point.Serial,
            point.Position,
            point.OpticalError,
            point.MapPoint is null ? point.InitState : FlowPointState._3d,
            point.InitOutlierRatio,
            point.MapPoint?.Position ?? Vector3.Zero
        );
}
