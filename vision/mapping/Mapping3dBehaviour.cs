namespace Tarvel;

/// <summary>
/// Publishes the camera's pose in each frame, and places recognised targets in the map. Its object needs a
/// <see cref="Tracking2dBehaviour"/> too: only that holds a frame until the pose is ready.
/// </summary>
public sealed class Mapping3dBehaviour : ModuleBehaviour
{
    public const int FRAME_HISTORY_LENGTH = 200;

    /// <summary>The camera must have moved by this share of a target's width before the map's scale can be trusted.</summary>
    private const float MinMovementInWidths = 0.5f;

    private static readonly Logger logger = Logging.GetLogger(typeof(Mapping3dBehaviour));

    private readonly List<FrameId> frameHistoryIds = [];
    private readonly Dictionary<FrameId, FrameTransformHistory> frameHistoryValues = [];
    private bool vocabLoaded;
    private Vector3 oldPosition;
    private Vector3 oldOldPosition;
    private double oldTime = double.NaN;
    private double oldOldTime = double.NaN;

    /// <summary>Raised at most once in the component's life.</summary>
    public event Action? OnVocabularyLoaded;

    /// <summary>The camera's position and orientation, for each frame that has them.</summary>
    public event Action<FrameId, Vector3, Quaternion, CameraIntrinsics>? OnFrameReady;

    /// <summary>
    /// A target's centre and orientation: y points out of its face, and z down along it. See <see cref="LinkRecognition2d"/>.
    /// </summary>
    public event Action<Target2d, Vector3, Quaternion>? OnTarget2dMapped;

    public static Mapping3dBehaviour Instance => SceneInstance<Mapping3dBehaviour>.Get();

    public override ModuleType ModuleType => ModuleType.MAPPING3D;

    /// <summary>Null while the module is off.</summary>
    public Mapping3d? Mapping3d { get; set; }

    /// <summary>Relative to the content folder.</summary>
    public string vocabularyLoadPathOrb { get; set; } = "";

    /// <summary>Scene units for each map unit. Only published positions are multiplied by it.</summary>
    public float MapScale { get; set; } = 10;

    /// <summary>
    /// Derive the attitude and the acceleration from the camera's path, and hand them to the camera as its sensors' readings.
    /// </summary>
    public bool generateSplitVideoSensorData { get; set; }

    private static VexilCam Camera => CameraBehaviour.Instance.VexilCam!;

    /// <summary>Places every target that is recognised from now on.</summary>
    public void LinkRecognition2d() => Recognition2dBehaviour.Instance.OnActiveInstance += OnRecognition2dActiveInstance;

    public void Execute(FrameId frameId)
    {
        var module = Mapping3d!;
        if (!vocabLoaded && module.IsBagOfWordsVocabularyLoaded())
        {
            vocabLoaded = true;
            OnVocabularyLoaded?.Invoke();
        }
        if (!module.GetCurrentCameraPose(out var cameraPosition, out var cameraToWorld, out var intrinsics))
            return;

        var position = cameraPosition.GetVector3();
        var rotation = cameraToWorld.GetCameraToWorldQuaternion(Camera);
        // Read before the event, since a handler may switch the camera off.
        var seconds = Camera.getOldestFrameTimestamp() * 0.001;
        Remember(frameId, new FrameTransformHistory(position, rotation));
        OnFrameReady?.Invoke(frameId, position * MapScale, rotation, intrinsics);

        if (generateSplitVideoSensorData && !double.IsNaN(oldOldTime) && IsStarted)
            DeriveSensorReadings(position, rotation, seconds);
        oldOldPosition = oldPosition;
        oldOldTime = oldTime;
        oldPosition = position;
        oldTime = seconds;
    }

    /// <summary>Compares this sighting of a target with the oldest one in the history.</summary>
    public void OnRecognition2dActiveInstance(FrameId frameId, Target2d? target, Recognition2d.ActiveInstance instance)
    {
        if (target is null || !instance.HasHomography || !frameHistoryValues.TryGetValue(frameId, out var frame))
            return;
        if (!frame.targetState.TryAdd(target.Id, instance.homography))
            return;
        var oldest = frameHistoryIds
            .Where(id => id != frameId)
            .Select(frameHistoryValues.GetValueOrDefault)
            .FirstOrDefault(other => other is not null && other.targetState.ContainsKey(target.Id));
        if (oldest is not null)
            PlaceTarget(target, frame, oldest);
    }

    protected override void Startup()
    {
        SceneInstance<Mapping3dBehaviour>.Set(this);
        Mapping3d = VexilV.EnableModule<Mapping3d>(ModuleType);
        SetConfig();
        var path = Path.Combine(World.Application.ContentFolder, vocabularyLoadPathOrb);
        AsyncLoader.LoadBinaryAsset(path, bytes => LoadVocabulary(path, bytes));
    }

    protected override void Shutdown()
    {
        if (Mapping3d is not null)
            VexilV.DisableModule(ModuleType);
        Mapping3d = null;
        frameHistoryIds.Clear();
        frameHistoryValues.Clear();
    }

    private void LoadVocabulary(string path, byte[]? bytes)
    {
        if (bytes is null)
            return;
        try
        {
            Mapping3d?.LoadBagOfWordsVocabulary(bytes);
        }
        catch (InvalidDataException exception)
        {
            logger.LogError($"{path} is refused: {exception.Message}");
        }
    }

    private void Remember(FrameId frameId, FrameTransformHistory frame)
    {
        frameHistoryIds.Add(frameId);
        frameHistoryValues[frameId] = frame;
        if (frameHistoryIds.Count <= FRAME_HISTORY_LENGTH)
            return;
        frameHistoryValues.Remove(frameHistoryIds[0]);
        frameHistoryIds.RemoveAt(0);
    }

    private void DeriveSensorReadings(Vector3 position, Quaternion rotation, double seconds)
    {
        var velocityBefore = (oldPosition - oldOldPosition) / (float)(oldTime - oldOldTime);
        var velocity = (position - oldPosition) / (float)(seconds - oldTime);
        var acceleration = (velocity - velocityBefore) / (float)((seconds - oldOldTime) * 0.5);
        Camera.setCurrentSensorReadings(rotation, Vector3.Transform(acceleration, Quaternion.Inverse(rotation)));
    }

    // One camera cannot know the map's scale. The same movement, measured against the target and in the map, gives it.
    private void PlaceTarget(Target2d target, FrameTransformHistory frame, FrameTransformHistory earlier)
    {
        var before = CameraPositionCalculator.From(earlier.targetState[target.Id], target, Camera);
        var now = CameraPositionCalculator.From(frame.targetState[target.Id], target, Camera);
        var movement = Vector3.Distance(now.CameraPosition, before.CameraPosition);
        if (!(movement > target.InGameWidth * MinMovementInWidths))
            return;

        var scale = Vector3.Distance(frame.worldPosition, earlier.worldPosition) / movement;
        var position = frame.worldPosition + Vector3.Transform(now.imageOriginInCameraSpace * scale, frame.worldRotation);
        var orientation = frame.worldRotation * Quaternion.Facing(now.imageYAxisInCameraSpace, -now.imageZAxisInCameraSpace);
        OnTarget2dMapped?.Invoke(target, position * MapScale, orientation);
    }

    /// <param name="worldPosition">In map units.</param>
    private sealed record FrameTransformHistory(Vector3 worldPosition, Quaternion worldRotation)
    {
        public Dictionary<TargetId, Homography> targetState { get; } = [];
    }
}
