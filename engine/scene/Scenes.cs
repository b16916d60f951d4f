namespace Engine;

/// <summary>A named list of root objects that are loaded and unloaded together.</summary>
public sealed class Scene(string name)
{
    internal readonly List<SceneObject> RootList = [];

    public string Name => name;

    /// <summary>Whether the scene's objects exist. False from the request to load it until the next frame.</summary>
    public bool IsLoaded { get; internal set; }

    public IReadOnlyList<SceneObject> Roots => RootList;

    internal void Adopt(SceneObject root)
    {
        RootList.Add(root);
        root.OwnScene = this;
    }
}

/// <summary>A pending load or unload of a scene. A routine can wait for it.</summary>
public sealed class SceneChange : PolledWait
{
    internal SceneChange(Scene? scene) => Scene = scene;

    /// <summary>The scene being changed, or null if there is none of that name. If building it threw, it stays unloaded.</summary>
    public Scene? Scene { get; }

    public bool HasEnded { get; internal set; }

    public override bool IsDone => HasEnded;
}

/// <summary>Loads and unloads a world's scenes by name. A requested change happens early in the next frame.</summary>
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

    /// <summary>The scene that new root objects are added to: the last one loaded with <see cref="Load(string)"/>.</summary>
    public Scene Active { get; private set; }

    /// <summary>All scenes. The first has no name and holds objects that were added before any scene or survived one.</summary>
    public IReadOnlyList<Scene> Loaded => loaded;

    /// <summary>Raised after a scene has loaded. Its components are created and enabled, but not yet started.</summary>
    public event Action<Scene>? SceneLoaded;

    /// <summary>Registers a scene. <paramref name="build"/> creates its root objects each time it is loaded.</summary>
    public void Declare(string name, Func<IEnumerable<SceneObject>> build) => declared[name] = build;

    public bool IsDeclared(string name) => declared.ContainsKey(name);

    public bool IsLoaded(string name) => Find(name) is { IsLoaded: true };

    /// <summary>Returns a scene that is loaded or loading, or null.</summary>
    public Scene? Find(string name) => loaded.Find(scene => scene.Name == name);

    /// <summary>Loads a scene and unloads all others. Objects with <see cref="SceneObject.SurvivesSceneChange"/> are kept.</summary>
    public SceneChange Load(string name) => Load(name, inPlaceOfOthers: true);

    public SceneChange LoadAdditive(string name) => Load(name, inPlaceOfOthers: false);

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
            Clear(scene, keepsSurvivors: true);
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
                        Clear(other, keepsSurvivors: true);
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
                Clear(scene, keepsSurvivors: false); // no half-built scene is left
                throw;
            }
            scene.IsLoaded = true;
            SceneLoaded?.Invoke(scene);
        });
        return change;
    }

    internal void ApplyChanges()
    {
        if (changes.Count == 0)
            return;
        (changing, changes) = (changes, changing);
        while (changing.TryDequeue(out var change))
            world.Guard(change);
    }

    private void Clear(Scene scene, bool keepsSurvivors)
    {
        foreach (var root in scene.RootList.ToArray())
        {
            if (!keepsSurvivors || !root.SurvivesSceneChange)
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
    }
}
