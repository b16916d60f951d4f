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

        public SceneObject? FindParentByName(string name) => gameObject.SelfAndAncestors().FirstOrDefault(it => it.Name == name);

        public SceneObject? FindParentByTag(string tag) => gameObject.SelfAndAncestors().FirstOrDefault(it => it.Tag == tag);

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
    }
}
