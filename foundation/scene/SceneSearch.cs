namespace Tarvel;

internal static class SceneSearch
{
    /// <summary>All components of a class that sit on active objects of the current world.</summary>
    public static IEnumerable<T> Active<T>() where T : class =>
        World.Current.Scenes.Loaded.SelectMany(scene => scene.Roots).SelectMany(root => root.GetAllInChildren<T>());

    public static void DisableAllBut(Predicate<Component> spared)
    {
        foreach (var component in Active<Component>().ToArray())
            if (!spared(component)) component.IsEnabled = false;
    }
}
