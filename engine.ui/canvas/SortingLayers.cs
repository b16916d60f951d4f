namespace Engine.UI;

/// <summary>The sorting layers of a world by name, from back to front.</summary>
public sealed class SortingLayers
{
    public const string Default = "Default";

    private string[] names = [Default];

    /// <summary>A name that is not among them counts as <see cref="Default"/>.</summary>
    public void Set(params string[] fromBackToFront) =>
        names = fromBackToFront.Contains(Default)
            ? fromBackToFront
            : throw new ArgumentException($"'{Default}' needs a place, too", nameof(fromBackToFront));

    /// <summary>Negative behind the default layer, positive before it.</summary>
    internal int PlaceOf(string name)
    {
        var place = Array.IndexOf(names, name);
        return place < 0 ? 0 : place - Array.IndexOf(names, Default);
    }
}
