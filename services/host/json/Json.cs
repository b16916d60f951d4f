using System.Buffers;
using System.Globalization;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Tarvel.Infrastructure;

/// <summary>Strict JSON parsing, safe writing of 64-bit integers, and typed reads of members.</summary>
public static class Json
{
    private static readonly JsonLoadSettings WithoutLineInfo = new() { LineInfoHandling = LineInfoHandling.Ignore };

    // Process-wide, because Newtonsoft's default settings are.
    private static readonly List<JsonConverter> defaultConverters = [];

    /// <summary>Installs default serializer settings that quote every 64-bit integer, unless the process has settings already.</summary>
    public static void Init()
    {
        lock (defaultConverters)
        {
            if (JsonConvert.DefaultSettings is not null)
                return;
            defaultConverters.Add(new DateTimeOffsetConverter());
            defaultConverters.Add(new LongAndUlongConverter(alwaysQuote: true));
            JsonConvert.DefaultSettings = static () => new JsonSerializerSettings { Converters = defaultConverters };
        }
    }

    /// <summary>Adds a converter to the settings that <see cref="Init"/> installs.</summary>
    public static void AddConverter(JsonConverter converter)
    {
        lock (defaultConverters)
            defaultConverters.Add(converter);
    }

    /// <summary>Returns the token's text. Integers that a double cannot hold exactly are written as strings.</summary>
    public static string ToStringWithEmergencyLongQuoting(this JToken token, Formatting formatting)
    {
        using var text = new StringWriter(CultureInfo.InvariantCulture);
        using var writer = new LongQuotingWriter(text) { Formatting = formatting };
        token.WriteTo(writer);
        return text.ToString();
    }

    /// <summary>Creates a reader that leaves strings that look like dates as strings.</summary>
    public static JsonTextReader MakeJsonReader(string rawJson) =>
        new(new StringReader(rawJson)) { DateParseHandling = DateParseHandling.None };

    public static JToken ParseToken(string rawJson) => Parse(rawJson, JToken.Load);

    public static JObject ParseObject(string rawJson) => Parse(rawJson, JObject.Load);

    public static JProperty ParseProperty(string rawJson)
    {
        // The reader only accepts a name inside an object. The line break ends a trailing comment.
        var members = ParseObject($"{{{rawJson}\n}}");
        if (members.Count != 1)
            throw new JsonReaderException("Expected exactly one property.");
        var property = (JProperty)members.First!;
        property.Remove();
        return property;
    }

    public static JArray ParseArray(string rawJson) => Parse(rawJson, JArray.Load);

    /// <summary>Throws if anything but white space and comments follows the value that was read.</summary>
    public static void CheckForEnd(JsonReader reader)
    {
        const string AdditionalText = "Additional text found in JSON string after parsing content.";
        try
        {
            while (reader.Read() && reader.TokenType == JsonToken.Comment) { }
        }
        catch (JsonReaderException exception)
        {
            throw new JsonReaderException(AdditionalText, exception);
        }
        if (reader.TokenType != JsonToken.None)
            throw new JsonReaderException(AdditionalText);
    }

    /// <summary>Converts a member of an object, or returns the default if it is missing. A JSON null is not a missing member.</summary>
    public static T? GetValueOrDefault<T>(this JToken container, string key, T? defaultVal = default) =>
        container[key] switch
        {
            null => defaultVal,
            T token => token,
            { Type: JTokenType.Null } when default(T) is null => default,
            var value => value.Value<T>(),
        };

    private static T Parse<T>(string rawJson, Func<JsonReader, JsonLoadSettings, T> load)
    {
        using var reader = MakeJsonReader(rawJson);
        reader.ArrayPool = CharPool.Instance;
        var value = load(reader, WithoutLineInfo);
        CheckForEnd(reader);
        return value;
    }

    // Without a pool, the reader allocates 2 KB for every message.
    private sealed class CharPool : IArrayPool<char>
    {
        public static readonly CharPool Instance = new();

        public char[] Rent(int minimumLength) => ArrayPool<char>.Shared.Rent(minimumLength);

        public void Return(char[]? array) => ArrayPool<char>.Shared.Return(array!);
    }

    // Passing a converter to JToken.WriteTo would do the same, but creates a serializer for every number.
    private sealed class LongQuotingWriter(TextWriter text) : JsonTextWriter(text)
    {
        public override void WriteValue(long value)
        {
            if (LongAndUlongConverter.FitsDouble(value))
                base.WriteValue(value);
            else
                WriteValue(value.ToString(CultureInfo.InvariantCulture));
        }

        public override void WriteValue(ulong value)
        {
            if (value <= long.MaxValue)
                WriteValue((long)value);
            else
                WriteValue(value.ToString(CultureInfo.InvariantCulture));
        }
    }
}
