namespace Engine;

/// <summary>
/// A reusable tree of objects. Its function builds a new tree for each instance, so references inside an instance point into that
/// instance.
/// </summary>
public sealed class Template(string name, Func<SceneObject> build)
{
    public string Name => name;

    /// <summary>Builds an instance and adds it to <paramref name="parent"/> or, without one, to the current world.</summary>
    public SceneObject Instantiate(SceneObject? parent = null)
    {
        var copy = Build();
        if (parent is not null)
            parent.Add(copy);
        else
            World.Current.Add(copy);
        return copy;
    }

    /// <summary>Builds an instance outside any world, so that it can be set up before its components are created.</summary>
    public SceneObject Build()
    {
        var copy = build();
        copy.Name = name + "(Clone)";
        return copy;
    }
}
