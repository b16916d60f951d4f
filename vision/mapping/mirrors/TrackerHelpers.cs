namespace Tarvel;

/// <summary>What the map's mirrors share.</summary>
public static class TrackerHelpers
{
    /// <summary>The layer of objects that stand for cameras, so that a view from such a camera can leave them out.</summary>
    public const int CameraObjectLayer = 8;

    /// <summary>A shade of blue. The id's bits are reversed, so that successive islands differ most.</summary>
    public static Color GetColourForIsland(IslandId islandId)
    {
        var reversed = 0;
        for (var bit = 0; bit < 8; bit++)
            reversed = (reversed << 1) | (((int)islandId >> bit) & 1);
        return new Color(0, 0, reversed / 255f);
    }

    /// <summary>Moves the last child of a root to its place among the others, which are sorted by id.</summary>
    internal static void SortLastChild(SceneObject root, Func<SceneObject, int> idOf)
    {
        var added = root.Children[^1];
        var id = idOf(added);
        var low = 0;
        var high = root.Children.Count - 1;
        while (low < high)
        {
            var middle = (low + high) / 2;
            if (idOf(root.Children[middle]) < id)
                low = middle + 1;
            else
                high = middle;
        }
        added.SiblingIndex = low;
    }

    /// <summary>One material for all of a mirror's objects, so that they are drawn together. Their colours are tints.</summary>
    internal static Material Reuse(ref Material? material, Shader shader) =>
        material = material?.Shader == shader ? material : new Material(shader) { UsesDepth = true };

    internal static void DestroyRoot(ref SceneObject? root)
    {
        if (root != null)
            root.Destroy();
        root = null;
    }
}
