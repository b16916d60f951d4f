using Newtonsoft.Json;

namespace Engine;

public static class JsonReaderExt
{
    /// <summary>Returns the path of the current token, and its line if that is known, for an error message.</summary>
    public static string DescribePosition(this JsonReader reader) =>
        reader is IJsonLineInfo info && info.HasLineInfo() ? $"{reader.Path}, line {info.LineNumber}" : reader.Path;
}
