namespace Engine;

/// <summary>
/// Finds what stands active in the loaded scenes, scene by scene, each object before its children. It walks everything:
/// ask once and keep the answer.
/// </summary>
public static class WorldSearch
{
    extension(World world)
    {
        /// <summary>The first component of a class, base class or interface, or null.</summary>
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

        public List<SceneObject> FindAllTagged(string tag) => [.. world.ActiveObjects().Where(found => found.Tag == tag)];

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
