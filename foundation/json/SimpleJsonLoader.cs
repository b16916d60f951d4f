using Newtonsoft.Json.Linq;

namespace Tarvel;

public static class SimpleJsonLoader
{
    private static readonly JsonLoadSettings Strict = new() { DuplicatePropertyNameHandling = DuplicatePropertyNameHandling.Error };

    /// <summary>Reads a text that holds one JSON object and nothing more. What looks like a date stays text.</summary>
    public static JObject ParseJObject(string rawJson)
    {
        using var reader = new JsonTokenReader(rawJson);
        var document = JObject.Load(reader, Strict);
        reader.Read(); // throws at anything but white space or a comment
        return document;
    }
}
