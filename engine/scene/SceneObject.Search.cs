namespace Engine;

// Components and objects on, above and below this one.
public sealed partial class SceneObject
{
    /// <summary>Returns this object's first component of a class or interface, or null.</summary>
    public T? Get<T>()
        where T : class
    {
        for (var i = 0; i < components.Count; i++)
            if (components[i] is T found && !components[i].IsDestroyed)
                return found;
        return null;
    }

    public Component? Get(Type componentClass)
    {
        for (var i = 0; i < components.Count; i++)
            if (componentClass.IsInstanceOfType(components[i]) && !components[i].IsDestroyed)
                return components[i];
        return null;
    }

    public List<T> GetAll<T>()
        where T : class
    {
        var found = new List<T>();
        Collect(found);
        return found;
    }

    /// <summary>Returns the first matching component on this object or its nearest ancestor, or null.</summary>
    public T? GetInParents<T>(bool includeInactive = false)
        where T : class
    {
        for (var above = this; above is not null; above = above.Parent)
            if ((includeInactive || above.IsShown) && above.Get<T>() is { } found)
                return found;
        return null;
    }

    /// <summary>Returns the first matching component on this object or its descendants, depth first, or null.</summary>
    public T? GetInChildren<T>(bool includeInactive = false)
        where T : class
    {
        if (!includeInactive && !IsShown)
            return null;
        if (Get<T>() is { } own)
            return own;
        for (var i = 0; i < children.Count; i++)
            if (children[i].GetInChildren<T>(includeInactive) is { } found)
                return found;
        return null;
    }

    /// <summary>Returns all matching components on this object and its descendants, depth first.</summary>
    public List<T> GetAllInChildren<T>(bool includeInactive = false)
        where T : class
    {
        var found = new List<T>();
        CollectInChildren(found, includeInactive);
        return found;
    }

    public void CollectInChildren<T>(List<T> into, bool includeInactive = false)
        where T : class
    {
        if (!includeInactive && !IsShown)
            return;
        Collect(into);
        for (var i = 0; i < children.Count; i++)
            children[i].CollectInChildren(into, includeInactive);
    }

    private void Collect<T>(List<T> into)
        where T : class
    {
        for (var i = 0; i < components.Count; i++)
            if (components[i] is T found && !components[i].IsDestroyed)
                into.Add(found);
    }

    /// <summary>Returns a descendant by its path of names, such as "Lane/Card", or null.</summary>
    public SceneObject? Find(string path)
    {
        var found = this;
        foreach (var name in path.Split('/'))
        {
            found = found.children.Find(child => child.Name == name);
            if (found is null)
                return null;
        }
        return found;
    }

    /// <summary>Whether searches count this object as active. Outside a world, only its own flag is known.</summary>
    private bool IsShown => World is null ? active : IsActiveInScene;
}
