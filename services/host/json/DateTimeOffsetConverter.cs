/*
 * Converts dates only from string tokens, so it needs a reader that leaves dates unparsed, as
 * Json.MakeJsonReader does; a null, a number or an already parsed date throws
 * InvalidCastException.
 */
using System.Globalization;
using Newtonsoft.Json;

namespace Tarvel.Infrastructure;

/// <summary>Writes a <see cref="DateTimeOffset"/> as ISO 8601 text and reads it back in UTC.</summary>
public sealed class DateTimeOffsetConverter : JsonConverter
{
    /// <summary>
    /// Text without an offset counts as local time. With one, 12:00+02:00 becomes 10:00 UTC.
    /// </summary>
    public static DateTimeOffset ParseWithBugWorkaround(string s) =>
        DateTimeOffset.Parse(s, CultureInfo.InvariantCulture, DateTimeStyles.AllowWhiteSpaces).ToUniversalTime();

    public override bool CanConvert(Type objectType) => objectType == typeof(DateTimeOffset);

    public override void WriteJson(JsonWriter writer, object? value, JsonSerializer serializer) =>
        writer.WriteValue((DateTimeOffset)value!);

    public override object ReadJson(JsonReader reader, Type objectType, object? existingValue, JsonSerializer serializer) =>
        ParseWithBugWorkaround(reader.Value as string ?? throw new InvalidCastException($"{reader.Path}: a date must be a string"));
}
