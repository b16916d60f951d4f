using System.Collections.Concurrent;

namespace Engine;

/// <summary>The phases of a frame in which other assemblies can run work, with <see cref="World.During"/>.</summary>
public enum FramePhase
{
    Input,
    Animate,
    Layout,
    Draw,
}

/// <summary>
/// Owns all state that other engines keep in static fields, so that a test can run a server and four clients side by side.
/// <see cref="Step"/> runs one frame and is the only thing that advances game time.
/// </summary>
public sealed class World : IDisposable
{
    private static readonly AsyncLocal<World?> CurrentWorld = new();
    private readonly ConcurrentDictionary<Type, object> state = new();
    private readonly ConcurrentQueue<Action> fromOtherThreads = new();
    private readonly List<Action>[] phases =
    [
        [],
        [],
        [],
        [],
    ];
    private readonly Action settleThreads;

    public World(Clock? clock = null, int? randomSeed = null)
    {
        Clock = clock ?? new Clock();
        Random = new RandomSource(randomSeed);
        Lifecycle = new Lifecycle(this);
        Routines = new Routines(this);
        Workers = new Workers(this);
        Scenes = new Scenes(this);
        Application = new Application(this);
        Web = new Web(this);
        settleThreads = Workers.Settle;
    }

    public Clock Clock { get; }

    public RandomSource Random { get; }

    public Log Log { get; } = new();

    public Scenes Scenes { get; }

    public Application Application { get; }

    public Web Web { get; }

    /// <summary>The content assets. Worlds can share one instance, so that tests read each file once.</summary>
    public Resources Resources
    {
        get => field ??= new Resources(Application.ContentFolder);
        set;
    }

    internal Lifecycle Lifecycle { get; }

    internal Routines Routines { get; }

    /// <summary>How many threads from <see cref="StartThread"/> have not ended.</summary>
    public int ThreadCount => Workers.RunningCount;

    /// <summary>Like <see cref="ThreadCount"/>, with the threads that have ended their work and wait for more.</summary>
    public int HeldThreadCount => Workers.HeldThreadCount;

    /// <summary>Tests can set this to false. <see cref="StartThread"/> then fails as if the system allowed no further thread.</summary>
    public bool AllowsNewThreads
    {
        get => Workers.AllowsNewThreads;
        set => Workers.AllowsNewThreads = value;
    }

    private Workers Workers { get; }

    /// <summary>Raised when an object is added, moved or destroyed, or when its children or components change.</summary>
    public event Action<SceneObject>? HierarchyChanged;

    /// <summary>Raised with the root of a subtree that became active or inactive in the scene.</summary>
    public event Action<SceneObject>? ActivityChanged;

    /// <summary>The world that this thread works for. Threads and tasks inherit it from the code that started them.</summary>
    public static World Current =>
        CurrentWorld.Value ?? throw new InvalidOperationException("No world is current on this thread: enter one first");

    public static World? CurrentOrNull => CurrentWorld.Value;

    /// <summary>Makes this world current on this thread until the scope is disposed.</summary>
    public Scope Enter()
    {
        var scope = new Scope(CurrentWorld.Value);
        if (!ReferenceEquals(CurrentWorld.Value, this))
            CurrentWorld.Value = this;
        return scope;
    }

    public readonly struct Scope(World? before) : IDisposable
    {
        public void Dispose()
        {
            if (!ReferenceEquals(CurrentWorld.Value, before))
                CurrentWorld.Value = before;
        }
    }

    /// <summary>Returns the world's singleton of a class, and creates it on first use. Use it in place of a static field.</summary>
    public T Get<T>()
        where T : class, new() => state.TryGetValue(typeof(T), out var found) ? (T)found : Create<T>();

    /// <summary>Sets the instance that <see cref="Get{T}"/> returns.</summary>
    public void Set<T>(T instance)
        where T : class => state[typeof(T)] = instance;

    private T Create<T>()
        where T : class, new()
    {
        // The constructor may use World.Current and register frame work, so it runs inside this world and only once.
        using var current = Enter();
        lock (state)
            return (T)state.GetOrAdd(typeof(T), static _ => new T());
    }

    public SceneObject Add(SceneObject root) => Add(root, Scenes.Active);

    internal SceneObject Add(SceneObject root, Scene scene)
    {
        if (root.World is not null || root.Parent is not null)
            throw new InvalidOperationException($"{root.Name} has a place already");
        scene.Adopt(root);
        using (Enter())
            Lifecycle.AddToWorld(root);
        RaiseHierarchyChanged(root);
        return root;
    }

    /// <summary>Queues work for the main thread, which runs it early in the next frame. Any thread may call it.</summary>
    public void Post(Action work) => fromOtherThreads.Enqueue(work);

    /// <summary>
    /// Starts a thread for long work that blocks, such as a turn of a match. The thread must not touch scene objects, and must wait
    /// through the world's <see cref="Clock"/>.
    /// </summary>
    public Worker StartThread(string name, Action body)
    {
        using (Enter())
            return Workers.Start(name, body);
    }

    /// <summary>Runs a computation on the thread pool. Poll the task in later frames for its result.</summary>
    public Task<T> Compute<T>(Func<T> work)
    {
        using (Enter())
            return Workers.Compute(work);
    }

    /// <summary>Registers work to run in a phase of every frame, after the work registered before it.</summary>
    public void During(FramePhase phase, Action work) => phases[(int)phase].Add(work);

    /// <summary>Runs one frame. The network, the rules and the screens rely on the order of its steps.</summary>
    public void Step(double seconds)
    {
        using var current = Enter();
        if (!Clock.RunsByItself)
            Workers.Settle();
        Clock.Advance(seconds, settleThreads);
        Run(FramePhase.Input);
        DoPostedWork();
        Scenes.ApplyChanges();
        Lifecycle.StartPending();
        while (Clock.FixedTime + Clock.FixedStep <= Clock.Time)
        {
            Clock.FixedTime += Clock.FixedStep;
            Lifecycle.FixedSteps.InvokeAll(this);
            Routines.StepFixed();
        }
        Lifecycle.Updates.InvokeAll(this);
        Routines.StepFrame();
        Run(FramePhase.Animate);
        Lifecycle.LateUpdates.InvokeAll(this);
        Run(FramePhase.Layout);
        Run(FramePhase.Draw);
        Routines.StepEndOfFrame();
        Lifecycle.DestroyPending();
        Application.EndIfAsked();
    }

    public void Dispose()
    {
        using var current = Enter();
        Application.Quit();
        Application.EndIfAsked(force: true);
        foreach (var scene in Scenes.Loaded.ToArray())
        foreach (var root in scene.Roots.ToArray())
            Lifecycle.DestroyNow(root);
        Web.Dispose();
        Workers.StopAll();
    }

    internal void RaiseHierarchyChanged(SceneObject changed) => HierarchyChanged?.Invoke(changed);

    internal void RaiseActivityChanged(SceneObject changed) => ActivityChanged?.Invoke(changed);

    private void DoPostedWork()
    {
        // Work posted from here runs in the next frame. Otherwise two actions that post each other would never end.
        for (var left = fromOtherThreads.Count; left > 0 && fromOtherThreads.TryDequeue(out var work); left--)
            Guard(work);
    }

    private void Run(FramePhase phase)
    {
        var works = phases[(int)phase];
        for (var i = 0; i < works.Count; i++)
            Guard(works[i]);
    }

    internal void Guard(Action work)
    {
        try
        {
            work();
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
        }
    }
}
