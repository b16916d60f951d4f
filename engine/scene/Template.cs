namespace Engine;

/// <summary>
/// Makes copies of one tree. The method builds a fresh tree for each copy, so the copy's inner references point into
/// itself; a tree that is built inactive gives inactive copies.
/// </summary>
public sealed class Template(string name, Func<SceneObject> build)
{
    public string Name => name;

    /// <summary>Builds a copy and brings it to life below the parent, or as a root of the current world.</summary>
    public SceneObject Instantiate(SceneObject? parent = null)
    {
        var copy = Build();
        if (parent is not null)
            parent.Add(copy);
        else
            World.Current.Add(copy);
        return copy;
    }

    /// <summary>A copy outside any world, for code that sets it up before it comes to life.</summary>
    public SceneObject Build()
    {
        var copy = build();
        copy.Name = name + "(Clone)";
        return copy;
    }
}
