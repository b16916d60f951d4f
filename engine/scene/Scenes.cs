namespace Engine;

/// <summary>A loaded scene: its root objects in order.</summary>
public sealed class Scene(string name)
{
    internal readonly List<SceneObject> RootList = [];

    public string Name => name;

    public IReadOnlyList<SceneObject> Roots => RootList;

    internal void Adopt(SceneObject root)
    {
        RootList.Add(root);
        root.OwnScene = this;
    }
}

/// <summary>The scenes of a world: declared by name, loaded in place of all others or beside them.</summary>
public sealed class Scenes
{
    private readonly List<Scene> loaded = [new Scene("")];

    /// <summary>Where objects without a parent go.</summary>
    public Scene Active => loaded[0];

    public IReadOnlyList<Scene> Loaded => loaded;
}
