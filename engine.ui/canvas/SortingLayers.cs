namespace Engine.UI;

/// <summary>The names of a world's sorting layers, from back to front.</summary>
public sealed class SortingLayers
{
    public const string Default = "Default";

    private string[] names = [Default];

    /// <summary>Replaces the list of layers. An unknown layer name is later treated as <see cref="Default"/>.</summary>
    public void Set(params string[] fromBackToFront) =>
        names = fromBackToFront.Contains(Default)
            ? fromBackToFront
            : throw new ArgumentException($"'{Default}' must be among the layers", nameof(fromBackToFront));

    /// <summary>Returns a layer's index relative to the default layer: negative behind it, positive in front.</summary>
    internal int PlaceOf(string name)
    {
        var index = Array.IndexOf(names, name);
        return index < 0 ? 0 : index - Array.IndexOf(names, Default);
    }
}
