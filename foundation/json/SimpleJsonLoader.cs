using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Tarvel;

public static class SimpleJsonLoader
{
    private static readonly JsonLoadSettings Strict = new() { DuplicatePropertyNameHandling = DuplicatePropertyNameHandling.Error };

    /// <summary>Reads a text that holds one JSON object and nothing more. What looks like a date stays text.</summary>
    public static JObject ParseJObject(string rawJson) => Parse(rawJson, JObject.Load);

    /// <summary>Like <see cref="ParseJObject"/>, for a value of any kind.</summary>
    public static JToken ParseJToken(string rawJson) => Parse(rawJson, JToken.Load);

    private static T Parse<T>(string rawJson, Func<JsonReader, JsonLoadSettings, T> load)
    {
        using var reader = new JsonTokenReader(rawJson);
        var document = load(reader, Strict);
        reader.Read(); // throws at anything but white space or a comment
        return document;
    }
}
