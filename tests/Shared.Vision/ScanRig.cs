/// <summary>
/// The whole vision pipeline in a world of its own, with a frame source as its camera. It notes what is tracked and read.
/// </summary>
public sealed class ScanRig : IDisposable
{
    public const double FrameSeconds = 1 / 30.0;

    private readonly World.Scope scope;
    private readonly Dictionary<TrackingId, Sighting> tracked = [];

    /// <param name="inRealTime">Use a running clock and threads, as the game does. Otherwise each step is one repeatable frame.</param>
    public ScanRig(IFrameSource source, IEnumerable<PreloadedTargetSet> sets, bool inRealTime = false)
    {
        World = new World(new Clock(runsByItself: inRealTime), randomSeed: 1);
        scope = World.Enter();
        World.Log.Written += (type, text, _) =>
        {
            if (type is LogType.Error or LogType.Exception || text.StartsWith("VexilV:", StringComparison.Ordinal))
                Errors.Enqueue(text);
        };
        CameraPlugins.Use(source);
        Vision = World.Add(VisionObject.Build(Camera));

        var tracking = Vision.Get<Tracking2dBehaviour>()!;
        tracking.OnTargetTracked += (id, target, homography) => tracked[id] = new Sighting(id, target, homography);
        tracking.OnTargetLost += (id, _) => tracked.Remove(id);
        Vision.Get<MarkReader2dBehaviour>()!.OnVexilTagRead += (id, target, tag) => Tags.Add(new TagRead(id, target.Name, tag));
        Start(sets);
    }

    public World World { get; }

    public SceneObject Vision { get; }

    public CameraBehaviour Camera { get; } = new() { InitializeCameraImmediately = false };

    public System.Collections.Concurrent.ConcurrentQueue<string> Errors { get; } = [];

    /// <summary>As of the last finished frame.</summary>
    public IReadOnlyCollection<Sighting> Tracked => tracked.Values;

    public List<TagRead> Tags { get; } = [];

    /// <summary>The time of the latest frame, as the source was given it. Only known until the next step.</summary>
    public double FrameTime => Camera.GetFrameCreationTime(Camera.CurrentFrameId) / 1000.0;

    /// <summary>Switches the vision object on and starts the camera, as a screen does.</summary>
    public void Start(IEnumerable<PreloadedTargetSet> sets)
    {
        Vision.IsActive = true;
        Camera.RecordFrameCreations = true;
        Camera.InitializeCamera(static answer => answer(true), static _ => { });
        Target2dBehaviour.Instance.LoadTargets(sets);
    }

    public void Step(int frames = 1)
    {
        for (var i = 0; i < frames; i++)
            World.Step(FrameSeconds);
    }

    public void Dispose()
    {
        World.Dispose();
        scope.Dispose();
    }

    public sealed record Sighting(TrackingId Id, Target2d Target, Homography Homography)
    {
        public Outline Outline => new(Homography, new Vector2(Target.PixelWidth, Target.PixelHeight));

        /// <summary>The distance of each corner from its true place, in pixels.</summary>
        public IEnumerable<float> CornerErrors(Outline truth) => Outline.Corners.Zip(truth.Corners, Vector2.Distance);
    }

    public sealed record TagRead(TrackingId Id, string TargetName, ulong Tag);
}
