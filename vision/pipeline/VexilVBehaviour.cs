namespace Tarvel;

/// <summary>
/// The driver of the vision pipeline. It owns the engine, hands it the newest camera frame and then steps the other vision
/// components in a fixed order. Switch the whole object on and off: recognition cannot restart while tracking goes on.
/// </summary>
public sealed class VexilVBehaviour : Component
{
    private static readonly Logger logger = Logging.GetLogger(typeof(VexilVBehaviour));

    private readonly OrderedDictionary<Type, BaseBehaviour> behaviours = [];
    private FrameId frameIdNotYetDisplayed = FrameId.NoFrame;
    private bool isDuplicate;

    public static VexilVBehaviour Instance => SceneInstance<VexilVBehaviour>.Get();

    /// <summary>Null while the driver is disabled.</summary>
    public VexilV? VexilV { get; set; }

    /// <summary>Starts the component too, if the engine exists.</summary>
    /// <exception cref="ArgumentException">A component of the same class is registered.</exception>
    public void RegisterBehaviour(BaseBehaviour behaviour)
    {
        behaviours.Add(behaviour.GetType(), behaviour);
        if (VexilV is not null)
            behaviour.StartupBehaviour();
    }

    public void DeregisterBehaviour(BaseBehaviour behaviour)
    {
        // A second component of a class was never registered, and must not take the first one's entry with it.
        if (ReferenceEquals(behaviours.GetValueOrDefault(behaviour.GetType()), behaviour))
            behaviours.Remove(behaviour.GetType());
    }

    /// <summary>Whether a component of this class is registered, started or not.</summary>
    public bool IsRunning<T>()
        where T : BaseBehaviour => behaviours.ContainsKey(typeof(T));

    protected override void OnCreated()
    {
        var state = World.Get<WorldState>();
        isDuplicate = state.singletonCheck;
        if (isDuplicate)
            throw new VexilVException("Multiple instances of VexilVBehaviour detected in scene");
        state.singletonCheck = true;
        SceneInstance<VexilVBehaviour>.Set(this);
    }

    protected override void OnEnabled()
    {
        if (isDuplicate)
            return;
        var engine = new VexilV();
        engine.Create();
        VexilV = engine;
        foreach (var behaviour in behaviours.Values.ToArray())
            behaviour.StartupBehaviour();
        logger.Log("VexilVBehaviour initialised");
    }

    protected override void OnUpdate()
    {
        if (frameIdNotYetDisplayed != FrameId.NoFrame)
            TryFinishUpdate();
        if (frameIdNotYetDisplayed != FrameId.NoFrame || GetRunning<CameraBehaviour>() is not { } camera)
            return;
        camera.ExecuteVexilV(out frameIdNotYetDisplayed);
        if (frameIdNotYetDisplayed != FrameId.NoFrame)
            TryFinishUpdate();
    }

    protected override void OnDisabled()
    {
        // A handler that throws must not keep the camera on, nor leave an engine that blocks the next start.
        foreach (var behaviour in behaviours.Values.ToArray())
            Guard(behaviour, static it => it.ShutdownBehaviour());
        behaviours.Clear();
        VexilV?.Destroy();
        VexilV = null;
        frameIdNotYetDisplayed = FrameId.NoFrame;
    }

    protected override void OnDestroyed()
    {
        if (isDuplicate)
            return;
        var state = World.Get<WorldState>();
        if (!state.singletonCheck)
            throw new VexilVException("VexilVBehaviour destroyed twice!");
        state.singletonCheck = false;
    }

    private void TryFinishUpdate()
    {
        var isWaiting = false;
        Guard(GetRunning<Tracking2dBehaviour>(), tracking => tracking.Execute(frameIdNotYetDisplayed, out isWaiting));
        if (isWaiting || !IsRunning<CameraBehaviour>())
            return;

        Guard(GetRunning<Mapping3dBehaviour>(), mapping => mapping.Execute(frameIdNotYetDisplayed));
        Guard(GetRunning<Target2dBehaviour>(), static targets => targets.Execute());
        Guard(GetRunning<Recognition2dBehaviour>(), static recognition => recognition.Execute());
        Guard(GetRunning<BarcodeBehaviour>(), static barcodes => barcodes.Execute());
        Guard(GetRunning<MarkReader2dBehaviour>(), static markReader => markReader.Execute());
        Guard(GetRunning<CameraBehaviour>(), static camera => camera.ExecuteCameraPreview());
        frameIdNotYetDisplayed = FrameId.NoFrame;
    }

    /// <summary>Null if it is not registered, or has failed to start.</summary>
    private T? GetRunning<T>()
        where T : BaseBehaviour => behaviours.GetValueOrDefault(typeof(T)) is T { IsStarted: true } behaviour ? behaviour : null;

    /// <summary>An exception costs one step. If it kept the frame pending, the camera's picture would freeze.</summary>
    private void Guard<T>(T? behaviour, Action<T> step)
        where T : BaseBehaviour
    {
        if (behaviour is null)
            return;
        try
        {
            step(behaviour);
        }
        catch (Exception exception)
        {
            World.Log.Exception(exception, behaviour);
        }
    }

    private sealed class WorldState
    {
        public bool singletonCheck;
    }
}
