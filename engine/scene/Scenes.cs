namespace Engine;

/// <summary>A loaded scene: its root objects in order.</summary>
public sealed class Scene(string name)
{
    internal readonly List<SceneObject> RootList = [];

    public string Name => name;

    /// <summary>False between the call that loads it and the frame in which its objects are there.</summary>
    public bool IsLoaded { get; internal set; }

    public IReadOnlyList<SceneObject> Roots => RootList;

    internal void Adopt(SceneObject root)
    {
        RootList.Add(root);
        root.OwnScene = this;
    }
}

/// <summary>The way of a scene into or out of the world, on which a routine can wait.</summary>
public sealed class SceneChange : PolledWait
{
    internal SceneChange(Scene? scene) => Scene = scene;

    /// <summary>Null when there is no scene of that name. One whose building failed never gets loaded.</summary>
    public Scene? Scene { get; }

    public bool HasEnded { get; internal set; }

    public override bool IsDone => HasEnded;
}

/// <summary>
/// The scenes of a world: declared by name, loaded in place of all others or beside them. A change asked for in one
/// frame happens early in the next.
/// </summary>
public sealed class Scenes
{
    private readonly World world;
    private readonly Dictionary<string, Func<IEnumerable<SceneObject>>> declared = [];
    private readonly List<Scene> loaded;
    private readonly Scene survivors = new("") { IsLoaded = true };
    private Queue<Action> changes = new();
    private Queue<Action> changing = new();

    internal Scenes(World world)
    {
        this.world = world;
        loaded = [survivors];
        Active = survivors;
    }

    /// <summary>Where objects without a parent go: the last scene that took the place of all others.</summary>
    public Scene Active { get; private set; }

    /// <summary>The first has no name: it holds what was there before any scene, and what outlived one.</summary>
    public IReadOnlyList<Scene> Loaded => loaded;

    /// <summary>Its objects are created and enabled, and not yet started.</summary>
    public event Action<Scene>? HasLoaded;

    public event Action<Scene>? HasUnloaded;

    /// <summary>The method builds the root objects anew for each loading.</summary>
    public void Declare(string name, Func<IEnumerable<SceneObject>> build) => declared[name] = build;

    public bool IsDeclared(string name) => declared.ContainsKey(name);

    public bool IsLoaded(string name) => Find(name) is { IsLoaded: true };

    /// <summary>A scene that is loaded or on its way.</summary>
    public Scene? Find(string name) => loaded.Find(scene => scene.Name == name);

    /// <summary>Loads a scene in place of all others. Root objects marked to survive stay.</summary>
    public SceneChange Load(string name) => Load(name, inPlaceOfOthers: true);

    public SceneChange LoadBeside(string name) => Load(name, inPlaceOfOthers: false);

    public SceneChange Unload(string name)
    {
        var change = new SceneChange(Find(name));
        if (change.Scene is not { } scene)
        {
            world.Log.Write(LogType.Warning, $"There is no scene {name} to unload");
            change.HasEnded = true;
            return change;
        }
        changes.Enqueue(() =>
        {
            Remove(scene, sparingSurvivors: true);
            change.HasEnded = true;
        });
        return change;
    }

    private SceneChange Load(string name, bool inPlaceOfOthers)
    {
        if (!declared.TryGetValue(name, out var build))
        {
            world.Log.Write(LogType.Error, $"There is no scene {name}");
            return new SceneChange(null) { HasEnded = true };
        }
        var scene = new Scene(name);
        var change = new SceneChange(scene);
        loaded.Add(scene);
        changes.Enqueue(() =>
        {
            if (inPlaceOfOthers)
            {
                foreach (var other in loaded.ToArray())
                    if (other.IsLoaded)
                        Remove(other, sparingSurvivors: true);
                Active = scene;
            }
            change.HasEnded = true;
            try
            {
                foreach (var root in build())
                    world.Add(root, scene);
            }
            catch
            {
                Remove(scene, sparingSurvivors: false); // half a scene is none
                throw;
            }
            scene.IsLoaded = true;
            HasLoaded?.Invoke(scene);
        });
        return change;
    }

    internal void Change()
    {
        if (changes.Count == 0)
            return;
        (changing, changes) = (changes, changing);
        while (changing.TryDequeue(out var change))
            world.Guard(change);
    }

    private void Remove(Scene scene, bool sparingSurvivors)
    {
        foreach (var root in scene.RootList.ToArray())
        {
            if (!sparingSurvivors || !root.SurvivesSceneChange)
            {
                world.Lifecycle.DestroyNow(root);
            }
            else if (scene != survivors)
            {
                scene.RootList.Remove(root);
                survivors.Adopt(root);
            }
        }
        if (scene == survivors || !loaded.Remove(scene))
            return;
        scene.IsLoaded = false;
        if (Active == scene)
            Active = loaded[^1];
        HasUnloaded?.Invoke(scene);
    }
}
