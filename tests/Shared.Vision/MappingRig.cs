using System.Collections.Concurrent;

/// <summary>The vision pipeline with a mapper, in a world of its own. Each step is one frame, and it notes every pose.</summary>
public sealed class MappingRig : IDisposable
{
    private readonly World.Scope scope;
    private bool hasStepped;

    /// <param name="usesThreads">Run the engine on its threads, as the game does. Otherwise every run gives the same result.</param>
    public MappingRig(IFrameSource source, bool usesThreads = false, PresetCaptureFormatType format = PresetCaptureFormatType.SMALL_30FPS)
    {
        scope = World.Enter();
        World.Set(new VisionLibrary(runsInline: !usesThreads));
        World.Log.Written += (type, text, _) =>
        {
            if (type != LogType.Log || text.StartsWith("VexilV:", StringComparison.Ordinal))
                Errors.Enqueue(text);
        };
        CameraPlugins.Use(source);
        Camera = new CameraBehaviour
        {
            InitializeCameraImmediately = false,
            RenderCameraOutput = false,
            RecordFrameCreations = true,
            cameraCaptureFormat = format,
        };
        Vision = World.Add(MappingObject.Build(Camera));
        Mapping = Vision.Get<Mapping3dBehaviour>()!;
        Mapping.OnFrameReady += (id, position, rotation, _) =>
            Poses.Add(new Pose(Camera.GetFrameCreationTime(id) / 1000.0, position, rotation));
        Vision.IsActive = true;
        Camera.InitializeCamera(static answer => answer(true), static _ => { });
    }

    public World World { get; } = new(randomSeed: 1);

    public SceneObject Vision { get; }

    public CameraBehaviour Camera { get; }

    public Mapping3dBehaviour Mapping { get; }

    public Map Map => Mapping.Mapping3d!.getMap();

    /// <summary>Warnings too.</summary>
    public ConcurrentQueue<string> Errors { get; } = [];

    public List<Pose> Poses { get; } = [];

    /// <summary>The first frame that it plays is the source's first.</summary>
    public void Step(int frames = 1)
    {
        for (var i = 0; i < frames; i++)
        {
            World.Step(hasStepped ? ScanRig.FrameSeconds : 0);
            hasStepped = true;
            // No time passes meanwhile, so no frame is dropped however slow the machine is.
            if (SpinWait.SpinUntil(() => !VisionLibrary.Current.Tracking2d.isWaitingForTracking(), TimeSpan.FromMinutes(1)))
                World.Step(0);
        }
    }

    public void Dispose()
    {
        World.Dispose();
        scope.Dispose();
    }

    /// <summary>As published: in the scene's axes and units.</summary>
    public sealed record Pose(double Seconds, Vector3 Position, Quaternion Rotation);
}
