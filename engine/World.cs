using System.Collections.Concurrent;

namespace Engine;

/// <summary>The places in a frame where other rooms join in.</summary>
public enum FramePhase
{
    Input,
    Animate,
    Layout,
    Draw,
}

/// <summary>
/// Everything that is called process-wide lives in a world, so a test runs a server and four clients side by side.
/// <see cref="Step"/> is the main loop; nothing else moves time.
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

    /// <summary>The authored assets. Worlds may share them: tests that start many worlds then read each file once.</summary>
    public Resources Resources
    {
        get => field ??= new Resources(Application.ContentFolder);
        set;
    }

    internal Lifecycle Lifecycle { get; }

    internal Routines Routines { get; }

    private Workers Workers { get; }

    /// <summary>An object moved, appeared or went, gained a child or a component, or lost a child.</summary>
    public event Action<SceneObject>? HierarchyHasChanged;

    /// <summary>An object with all below it became active in the scene, or stopped being so.</summary>
    public event Action<SceneObject>? ActivityHasChanged;

    /// <summary>
    /// The world of this thread. Threads and pool work that a world starts carry it along by themselves.
    /// </summary>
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

    /// <summary>The world's one instance of a class: what would be a static field in a program with a single world.</summary>
    public T Get<T>()
        where T : class, new() => state.TryGetValue(typeof(T), out var found) ? (T)found : Create<T>();

    /// <summary>Puts the world's one instance of a class in place before anyone asks for it.</summary>
    public void Set<T>(T instance)
        where T : class => state[typeof(T)] = instance;

    private T Create<T>()
        where T : class, new()
    {
        // Its constructor may ask for the world and join the frame, so it runs inside the world, and only once.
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
            Lifecycle.Enter(root);
        HierarchyChanged(root);
        return root;
    }

    /// <summary>Hands work over to the main thread, which does it early in the next frame. The one way in from any other thread.</summary>
    public void Post(Action work) => fromOtherThreads.Enqueue(work);

    /// <summary>
    /// A thread of this world, for long work that waits in the middle, such as a turn of a match. It touches no scene
    /// object; it waits by the world's <see cref="Clock"/>.
    /// </summary>
    public Worker StartThread(string name, Action body)
    {
        using (Enter())
            return Workers.Start(name, body);
    }

    /// <summary>Has something computed on the thread pool. Ask the task for its result in a later frame.</summary>
    public Task<T> Compute<T>(Func<T> work)
    {
        using (Enter())
            return Workers.Compute(work);
    }

    /// <summary>Joins in at a phase of every frame, behind those who joined before.</summary>
    public void During(FramePhase phase, Action work) => phases[(int)phase].Add(work);

    /// <summary>One frame. The order below is a promise that the network, the rules and the screens rely on.</summary>
    public void Step(double seconds)
    {
        using var current = Enter();
        if (!Clock.RunsByItself)
            Workers.Settle();
        Clock.Advance(seconds, settleThreads);
        Run(FramePhase.Input);
        DoPostedWork();
        Scenes.Change();
        Lifecycle.StartPending();
        while (Clock.FixedTime + Clock.FixedStep <= Clock.Time)
        {
            Clock.FixedTime += Clock.FixedStep;
            Lifecycle.FixedSteps.Walk(this);
            Routines.StepFixed();
        }
        Lifecycle.Updates.Walk(this);
        Routines.StepFrame();
        Run(FramePhase.Animate);
        Lifecycle.LateUpdates.Walk(this);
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
        Application.EndIfAsked();
        foreach (var scene in Scenes.Loaded.ToArray())
        foreach (var root in scene.Roots.ToArray())
            Lifecycle.DestroyNow(root);
        Web.Dispose();
        Workers.StopAll();
    }

    internal void HierarchyChanged(SceneObject changed) => HierarchyHasChanged?.Invoke(changed);

    internal void ActivityChanged(SceneObject changed) => ActivityHasChanged?.Invoke(changed);

    private void DoPostedWork()
    {
        // Work that posts more work has it done in the next frame, or two that answer each other would never end.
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
        catch (Exception fault)
        {
            Log.Exception(fault);
        }
    }
}
