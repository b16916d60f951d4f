/*
 * Drives target sets from loading to the hand-over to recognition, tracking and the mark reader.
 * Execute is a state machine that is meant to run repeatedly: it starts an automatic load, waits
 * for the files, serves recognition and then the modules that need its ids, and raises
 * OnTargetsLoaded. Three flags record which module holds the targets; each is set by a hand-over
 * and cleared when that module announces its shutdown. Execute compares the flags with the running
 * modules and steps the state back when one of them has yet to be served.
 */
namespace Tarvel;

public enum TargetSetLocationType
{
    StreamingAssets = 0,
    PersistentDataPath = 1,
    Raw = 2,
    Custom = 3,
}

/// <summary>
/// The numeric order matters: Execute tests with &gt;= whether recognition's turn has passed.
/// </summary>
public enum Target2dWrapperState
{
    NONE = 0,
    LOADING = 1,
    LOADED = 2,
    PROVIDED_RECOGNITION2D = 3,
    TARGETS_UPLOADED_TO_NATIVE = 4,
}

/// <summary>Loads target sets and hands them to the modules: first to recognition, which gives the ids, then to the others.</summary>
public sealed class Target2dBehaviour : BaseBehaviour
{
    private readonly List<string> activeTargetSets = [];
    private string targetSetRootPath = "TargetSets";
    /// <summary>
    /// These three flags outlive Shutdown of this class, because the modules still hold the targets
    /// then. The modules' own shutdown handlers clear them.
    /// </summary>
    private bool providedToRecognition2d;
    private bool providedToTracking2d;
    private bool providedToMarkReader2d;

    /// <summary>Raised after each complete hand-over, so again when a module that started late has been served.</summary>
    public event Action? OnTargetsLoaded;

    public static Target2dBehaviour Instance => SceneInstance<Target2dBehaviour>.Get();

    /// <summary>Null before loading and after shutdown.</summary>
    public Target2dManager? TargetManager { get; private set; }

    public Target2dWrapperState state { get; private set; }

    public TargetSetLocationType targetSetRootType { get; set; }

    /// <summary>Load the <see cref="ActiveTargetSets"/> from <see cref="TargetSetRootPath"/>, in place of preloaded sets.</summary>
    public bool AutomaticallyLoadTargetSets { get; set; }

    public IReadOnlyList<string> ActiveTargetSets => activeTargetSets;

    /// <summary>
    /// The folder of the target sets. Set it relative to <see cref="targetSetRootType"/>; it reads as the full path.
    /// </summary>
    public string TargetSetRootPath
    {
        // The root is joined on at each read, so a later change of targetSetRootType takes effect.
        // Raw returns the path as it was set, and Custom throws.
        get =>
            targetSetRootType switch
            {
                TargetSetLocationType.StreamingAssets => Path.Combine(World.Application.ContentFolder, targetSetRootPath),
                TargetSetLocationType.PersistentDataPath => Path.Combine(World.Application.PersistentFolder ?? "", targetSetRootPath),
                TargetSetLocationType.Raw => targetSetRootPath,
                _ => throw new InvalidOperationException(),
            };
        set => targetSetRootPath = value;
    }

    private bool RecognitionLacksTargets => IsRunning<Recognition2dBehaviour>() && !providedToRecognition2d;

    private bool TrackingLacksTargets => IsRunning<Tracking2dBehaviour>() && !providedToTracking2d;

    private bool MarkReaderLacksTargets => IsRunning<MarkReader2dBehaviour>() && !providedToMarkReader2d;

    /// <summary>
    /// Takes effect at the next automatic load. A name added twice is loaded twice, and the manager
    /// refuses the second copy because its set id is taken.
    /// </summary>
    public void ActivateTargetSet(string name) => activeTargetSets.Add(name);

    /// <summary>
    /// Removes one entry, the first with this name; an unknown name is ignored.
    /// </summary>
    public void DeactivateTargetSet(string name) => activeTargetSets.Remove(name);

    /// <summary>Starts a load. Sets that are missing or broken are listed in <see cref="Target2dManager.RefusedSets"/>.</summary>
    /// <param name="preloadedTargetSets">Must be null when loading is automatic.</param>
    public void LoadTargets(IEnumerable<PreloadedTargetSet>? preloadedTargetSets)
    {
        if (state != Target2dWrapperState.NONE)
            throw new VexilVException("Can only load targets when not previously loaded");
        // The flags can still be set after a shutdown and restart of this class. A new manager
        // would then hand out targets next to those that the modules kept from the old one.
        if (providedToRecognition2d || providedToTracking2d || providedToMarkReader2d)
            throw new VexilVException(
                "Can't disable and re-enable Target2d without also disabling Recognition2d, Tracking2d and MarkReader2d"
            );

        TargetManager = new Target2dManager();
        if (!AutomaticallyLoadTargetSets)
        {
            // Preloaded bytes are read within the call, so the state can go straight to LOADED.
            // Null counts as no sets and still ends in LOADED.
            foreach (var set in preloadedTargetSets ?? [])
                TargetManager.AddTargetSet(set);
            state = Target2dWrapperState.LOADED;
            return;
        }
        if (preloadedTargetSets is not null)
            throw new InvalidOperationException("Cannot provided preloadedTargetSets when automaticallyLoadTargetSets is enabled");
        // Each call only starts a load; Execute polls the manager until none is left.
        foreach (var name in activeTargetSets)
            TargetManager.AddTargetSet(TargetSetRootPath, name);
        state = Target2dWrapperState.LOADING;
    }

    public void Execute()
    {
        // If a module started late, step back to the state in which it is given the targets.
        if (state == Target2dWrapperState.TARGETS_UPLOADED_TO_NATIVE && (MarkReaderLacksTargets || TrackingLacksTargets))
            state = Target2dWrapperState.PROVIDED_RECOGNITION2D;
        // Comes after the step above, so that a restarted recognition takes precedence over the
        // other modules: they need the ids that it gives.
        if (state >= Target2dWrapperState.PROVIDED_RECOGNITION2D && RecognitionLacksTargets)
            state = Target2dWrapperState.LOADED;

        if (AutomaticallyLoadTargetSets && state == Target2dWrapperState.NONE)
            LoadTargets(null);
        // A missing or refused file also ends its load, so it does not hold up the others.
        if (state == Target2dWrapperState.LOADING && !TargetManager!.IsLoadingInProgress())
            state = Target2dWrapperState.LOADED;

        // Serving recognition moves the state on, so the code below can serve the other modules in
        // the same call. Without recognition there are no ids to pass on: the state goes to the
        // end, and the check above returns to LOADED once recognition runs.
        if (state == Target2dWrapperState.LOADED)
        {
            if (IsRunning<Recognition2dBehaviour>())
                LoadTargetsForRecognition2d();
            else
                TargetsUploadedToNative();
        }

        if (state != Target2dWrapperState.PROVIDED_RECOGNITION2D)
            return;
        if (MarkReaderLacksTargets)
            LoadTargetsForMarkReader2d();
        if (TrackingLacksTargets)
            LoadTargetsForTracking2d();
        TargetsUploadedToNative();
    }

    public void LoadTargetsForRecognition2d()
    {
        if (state != Target2dWrapperState.LOADED)
            throw new VexilVException("Can only load targets for Recognition2d when already loaded");
        // Tracking and the mark reader were given targets under the old ids. Recognition assigns
        // ids afresh, so both must have shut down first.
        if (providedToTracking2d || providedToMarkReader2d)
            throw new VexilVException("Can't disable and re-enable Recognition2d without also disabling Tracking2d and MarkReader2d");
        var recognition = Recognition2dBehaviour.Instance;
        TargetManager!.ProvideToRecognition2d(recognition.Recognition2d!);
        // Set only after the hand-over has succeeded. The handler below removes itself when it
        // runs, so each hand-over has one subscription.
        providedToRecognition2d = true;
        recognition.OnWillShutDown += OnRecognition2dWillShutDown;
        state = Target2dWrapperState.PROVIDED_RECOGNITION2D;
    }

    public void LoadTargetsForMarkReader2d()
    {
        // The marks are tied to targets by id, and the manager lists a target under its id only
        // after recognition has taken it.
        if (state != Target2dWrapperState.PROVIDED_RECOGNITION2D)
            throw new VexilVException("Can only load targets for MarkReader2d once loaded for Recognition2d");
        var markReader = MarkReader2dBehaviour.Instance;
        TargetManager!.ProvideToMarkReader2d(markReader.MarkReader2d!);
        providedToMarkReader2d = true;
        markReader.OnWillShutDown += OnMarkReader2dWillShutDown;
    }

    public void LoadTargetsForTracking2d()
    {
        if (state != Target2dWrapperState.PROVIDED_RECOGNITION2D)
            throw new VexilVException("Can only load targets for Tracking2d once loaded for Recognition2d");
        var tracking = Tracking2dBehaviour.Instance;
        TargetManager!.ProvideToTracking2d(tracking.Tracking2d!);
        providedToTracking2d = true;
        tracking.OnWillShutDown += OnTracking2dWillShutDown;
    }

    protected override void Startup() => SceneInstance<Target2dBehaviour>.Set(this);

    /// <summary>
    /// Leaves the flags and subscriptions alone; a module that shuts down later still clears its
    /// own, which is why the handlers allow for a null manager.
    /// </summary>
    protected override void Shutdown()
    {
        TargetManager = null;
        state = Target2dWrapperState.NONE;
    }

    // The state comes first, so that a handler which throws is not called again in every frame.
    private void TargetsUploadedToNative()
    {
        state = Target2dWrapperState.TARGETS_UPLOADED_TO_NATIVE;
        OnTargetsLoaded?.Invoke();
    }

    /// <summary>
    /// Ids die with recognition, so its targets go back to the queue from which the next hand-over
    /// draws. The state stays as it is; Execute steps it back when recognition runs again.
    /// </summary>
    private void OnRecognition2dWillShutDown()
    {
        TargetManager?.ResetAllTargetsToPending();
        providedToRecognition2d = false;
        Recognition2dBehaviour.Instance.OnWillShutDown -= OnRecognition2dWillShutDown;
    }

    private void OnMarkReader2dWillShutDown()
    {
        // The mark hand-over empties its queues, so without this a restarted mark reader would get
        // no layouts or marks.
        TargetManager?.ResetAllMarksAndMarkLayoutsToPending();
        providedToMarkReader2d = false;
        MarkReader2dBehaviour.Instance.OnWillShutDown -= OnMarkReader2dWillShutDown;
    }

    /// <summary>
    /// Nothing has to be requeued: the tracking hand-over goes through the targets that recognition
    /// holds and leaves them in place.
    /// </summary>
    private void OnTracking2dWillShutDown()
    {
        providedToTracking2d = false;
        Tracking2dBehaviour.Instance.OnWillShutDown -= OnTracking2dWillShutDown;
    }
}
