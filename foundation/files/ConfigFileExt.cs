using Newtonsoft.Json.Linq;

namespace Tarvel;

/// <summary>Reads the keys of a configuration file. Every error names its key.</summary>
public static class ConfigFileExt
{
    public static T Required<T>(this JObject file, string key)
        where T : notnull => Convert<T>(file[key] ?? throw new InvalidDataException($"{key} is missing"), key);

    /// <summary>Returns <paramref name="defaultValue"/> if the key is missing.</summary>
    public static T Optional<T>(this JObject file, string key, T defaultValue = default)
        where T : struct => file.ContainsKey(key) ? file.Required<T>(key) : defaultValue;

    /// <summary>Returns null if the key is missing or null.</summary>
    public static string? Text(this JObject file, string key) =>
        file[key] is null or { Type: JTokenType.Null } ? null : file.Required<string>(key);

    /// <summary>Reads an enumeration from its name, in the exact letter case, or from its number.</summary>
    public static T RequiredName<T>(this JObject file, string key)
        where T : struct, Enum => file.Parse(key, Enum.Parse<T>);

    /// <summary>Reads a required text and converts it with <paramref name="parse"/>.</summary>
    public static T Parse<T>(this JObject file, string key, Func<string, T> parse)
    {
        var text = file.Required<string>(key);
        return NameKeyInErrors(key, () => parse(text));
    }

    private static T Convert<T>(JToken value, string key) =>
        NameKeyInErrors(key, value.ToObject<T>) ?? throw new InvalidDataException($"{key} is null");

    private static T NameKeyInErrors<T>(string key, Func<T> read)
    {
        try
        {
            return read();
        }
        catch (Exception exception)
        {
            throw new InvalidDataException($"{key} is invalid: {exception.Message}", exception);
        }
    }
}
