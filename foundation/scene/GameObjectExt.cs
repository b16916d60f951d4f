namespace Tarvel;

/// <summary>Walks up and down the tree of a scene object. Every walk begins with the object itself.</summary>
public static class GameObjectExt
{
    extension(SceneObject gameObject)
    {
        public IEnumerable<SceneObject> SelfAndAncestors()
        {
            for (var above = gameObject; above is not null; above = above.Parent)
                yield return above;
        }

        /// <summary>Depth first, in the order of the children.</summary>
        public IEnumerable<SceneObject> SelfAndDescendants(bool includeInactive = true)
        {
            if (!includeInactive && !gameObject.IsActiveInScene)
                yield break;
            yield return gameObject;
            foreach (var child in gameObject.Children)
            foreach (var below in child.SelfAndDescendants(includeInactive))
                yield return below;
        }

        /// <summary>An object counts as its own child.</summary>
        public bool IsChildOf(SceneObject parent) => gameObject.SelfAndAncestors().Contains(parent);

        /// <summary>An object counts as its own parent.</summary>
        public bool IsParentOf(SceneObject child) => child.IsChildOf(gameObject);

        public SceneObject? FindChildGameObjectByName(string name, bool includeInactive = true) =>
            gameObject.SelfAndDescendants(includeInactive).FirstOrDefault(it => it.Name == name);

        public SceneObject? FindChildGameObjectByTag(string tag, bool includeInactive = true) =>
            gameObject.SelfAndDescendants(includeInactive).FirstOrDefault(it => it.Tag == tag);

        public SceneObject? FindParentTransformByName(string name) => gameObject.SelfAndAncestors().FirstOrDefault(it => it.Name == name);

        public SceneObject? FindParentTransformByTag(string tag) => gameObject.SelfAndAncestors().FirstOrDefault(it => it.Tag == tag);

        public void SetLayerRecursive(int layer)
        {
            foreach (var it in gameObject.SelfAndDescendants())
                it.Layer = layer;
        }

        public void EnableChildren(bool enable)
        {
            foreach (var child in gameObject.Children.ToArray())
                child.IsActive = enable;
        }

        public void SetComponentEnabledRecursively(bool enabled)
        {
            foreach (var component in gameObject.GetAllInChildren<Component>(includeInactive: true))
                component.IsEnabled = enabled;
        }

        /// <summary>Enables or disables the object's component of a type. Logs and changes nothing if there is none.</summary>
        public void SetComponentEnabled<T>(bool enabled)
            where T : Component
        {
            if (gameObject.Get<T>() is { } component)
                component.IsEnabled = enabled;
            else
                World.Current.Log.Write(LogType.Log, $"No {typeof(T).FullName} component on {gameObject}");
        }

        /// <summary>Returns the nearest component of a type on the way to the root, active or not, or null.</summary>
        public T? GetComponentInParents<T>(bool includeSelf = true)
            where T : class => (includeSelf ? gameObject : gameObject.Parent)?.GetInParents<T>(includeInactive: true);

        /// <summary>Searches the object and its ancestors first, then its descendants. Returns null if none has the component.</summary>
        public T? GetComponentInParentsOrChildren<T>(bool includeInactive)
            where T : class => gameObject.GetComponentInParents<T>() ?? gameObject.GetInChildren<T>(includeInactive);

        /// <summary>Returns all components of a type from the object up to the root.</summary>
        public T[] GetComponentsInParents<T>()
            where T : class => [.. gameObject.SelfAndAncestors().SelectMany(static it => it.GetAll<T>())];

        /// <summary>Returns the first component that implements an interface. Null if there is none or the type is no interface.</summary>
        public T? GetInterfaceComponent<T>()
            where T : class => gameObject.GetInterfaceComponents<T>().FirstOrDefault();

        public IEnumerable<T> GetInterfaceComponents<T>()
            where T : class => typeof(T).IsInterface ? gameObject.Components.OfType<T>() : [];

        public SceneObject? FindChildTransformContaining(string name, bool includeInactive = true) =>
            gameObject.SelfAndDescendants(includeInactive).FirstOrDefault(it => it.Name.Contains(name, StringComparison.Ordinal));

        public SceneObject? FindParentTransformContaining(string name) =>
            gameObject.SelfAndAncestors().FirstOrDefault(it => it.Name.Contains(name, StringComparison.Ordinal));

        public bool IsTagInParents(string tag) => gameObject.FindParentTransformByTag(tag) is not null;

        /// <summary>Appends every object of the subtree whose name starts with a prefix, active or not.</summary>
        public void AddChildTransformsStartingWithToArray(string prefix, List<SceneObject> list) =>
            list.AddRange(gameObject.SelfAndDescendants().Where(it => it.Name.StartsWith(prefix, StringComparison.Ordinal)));

        public SceneObject? FirstChild() => gameObject.Children is [var first, ..] ? first : null;
    }
}
