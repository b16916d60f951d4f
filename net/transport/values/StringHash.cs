namespace Tarvel;

/// <summary>
/// The number that stands for a name on the wire and in saved data, such as that of a type, a remote call or a database. A rename
/// therefore breaks peers or saved data.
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
