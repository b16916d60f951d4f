namespace Engine;

/// <summary>Searches the active objects of all loaded scenes. Each search visits every object, so keep the result.</summary>
public static class WorldSearch
{
    extension(World world)
    {
        /// <summary>Returns the first component of a class or interface in the world, or null.</summary>
        public T? Find<T>(bool includeInactive = false)
            where T : class
        {
            foreach (var scene in world.Scenes.Loaded)
            foreach (var root in scene.Roots)
                if (root.GetInChildren<T>(includeInactive) is { } found)
                    return found;
            return null;
        }

        public List<T> FindAll<T>()
            where T : class
        {
            var found = new List<T>();
            foreach (var scene in world.Scenes.Loaded)
            foreach (var root in scene.Roots)
                root.CollectInChildren(found);
            return found;
        }

        public SceneObject? FindNamed(string name) => world.ActiveObjects().FirstOrDefault(found => found.Name == name);

        public SceneObject? FindTagged(string tag) => world.ActiveObjects().FirstOrDefault(found => found.Tag == tag);

        private IEnumerable<SceneObject> ActiveObjects() =>
            world.Scenes.Loaded.SelectMany(static scene => scene.Roots).SelectMany(ActiveTree);
    }

    private static IEnumerable<SceneObject> ActiveTree(SceneObject root)
    {
        if (!root.IsActiveInScene)
            yield break;
        yield return root;
        foreach (var child in root.Children)
        foreach (var below in ActiveTree(child))
            yield return below;
    }
}
