namespace Tarvel.Infrastructure;

public static class GuidUtil
{
    /// <summary>Like <see cref="Guid.TryParse(string, out Guid)"/>, but null is an error.</summary>
    public static bool TryParseGuid(string guiStr, out Guid guid)
    {
        ArgumentNullException.ThrowIfNull(guiStr);
        return Guid.TryParse(guiStr, out guid);
    }

    /// <summary>Returns whether the text is a GUID.</summary>
    public static bool IdGuid(string guidStr) => TryParseGuid(guidStr, out _);
}
