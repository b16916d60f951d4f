namespace Tarvel.Infrastructure;

/// <summary>The forms in which the store sends times and maps.</summary>
internal static class StoreWire
{
    public static void WriteTime(this NetworkWriter writer, DateTime time) => writer.Write(time.ToTimestampMS());

    public static DateTime ReadTime(this NetworkReader reader) => DateTimeExt.FromTimestampMS((long)reader.ReadUInt64());

    /// <summary>Null is written as an empty map.</summary>
    public static void WriteMap<T>(this NetworkWriter writer, Dictionary<string, T>? map) =>
        writer.Write(map ?? [], NetworkTypeNameHandling.Auto);

    /// <summary>Writes whether there is a record, and then the record if there is one.</summary>
    public static void WriteOptional(this NetworkWriter writer, NetworkSerialisable? record)
    {
        writer.Write(record is not null);
        if (record is not null)
            writer.Write(record);
    }
}
