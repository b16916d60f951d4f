using System.Globalization;
using Newtonsoft.Json;

namespace Tarvel.Infrastructure;

/// <summary>Writes 64-bit integers as strings, so that peers that read numbers as doubles lose no digits. Reads both forms.</summary>
/// <param name="alwaysQuote">False quotes only the values that a double cannot hold exactly.</param>
public sealed class LongAndUlongConverter(bool alwaysQuote) : JsonConverter
{
    public override bool CanConvert(Type objectType) => objectType == typeof(long) || objectType == typeof(ulong);

    public override void WriteJson(JsonWriter writer, object? value, JsonSerializer serializer)
    {
        var fitsLong = value is long or (ulong and <= long.MaxValue);
        if (!alwaysQuote && fitsLong && FitsDouble(Convert.ToInt64(value, CultureInfo.InvariantCulture)))
            writer.WriteValue(value);
        else
            writer.WriteValue(Convert.ToString(value, CultureInfo.InvariantCulture));
    }

    public override object? ReadJson(JsonReader reader, Type objectType, object? existingValue, JsonSerializer serializer)
    {
        // The reader returns numbers above long.MaxValue as BigInteger, which ChangeType cannot convert.
        var value = reader.Value is System.Numerics.BigInteger big ? big.ToString(CultureInfo.InvariantCulture) : reader.Value;
        return Convert.ChangeType(value, objectType, CultureInfo.InvariantCulture);
    }

    internal static bool FitsDouble(long value) => (Int128)(double)value == value;
}
