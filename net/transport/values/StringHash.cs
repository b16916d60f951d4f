namespace Tarvel;

/// <summary>
/// The number that stands for a name on the wire and in saved data: types, remote calls, behaviours, containers. A
/// rename therefore breaks peers and saved data.
/// </summary>
public static class StringHash
{
    public static int Of(string text)
    {
        var hash = 0;
        foreach (var unit in text)
            hash = unchecked(hash * 31 + unit);
        return hash;
    }
}
