/*
 * Picks a codec for a value and leaves the writing or reading to it. Writing looks the codec up by
 * the value's run-time type, reading by the type the receiver expects, so the two must agree on
 * the form in the message. Null has no run-time type and is written according to the declared type
 * instead.
 */
namespace Tarvel;

/// <summary>Writes any value by its run-time type, and reads it back by the type that the receiver declares.</summary>
public static partial class NetworkInternal
{
    public static void SerialiseObject(object? obj, NetworkWriter writer) =>
        SerialiseObject(obj, writer, null, NetworkTypeNameHandling.None);

    public static void SerialiseObject(object? obj, NetworkWriter writer, Type? declaredType, NetworkTypeNameHandling handling)
    {
        if (obj is null)
            WriteNull(writer, declaredType);
        else
            ValueCodec.Of(obj.GetType()).WriteObject(obj, writer, declaredType, handling);
    }

    public static object? DeserialiseObject(Type expectedType, NetworkReader reader) => ValueCodec.Of(expectedType).ReadObject(reader);

    public static bool IsSerialisable(Type type) => ValueCodec.Of(type).IsSerialisable;

    /// <summary>A sequence of exactly one value.</summary>
    public static IEnumerable<T> Yield<T>(T t)
    {
        yield return t;
    }

    /// <summary><see cref="SerialiseObject(object?, NetworkWriter, Type?, NetworkTypeNameHandling)"/> without a box.</summary>
    internal static void Serialise<T>(
        T value,
        NetworkWriter writer,
        Type? declaredType = null,
        NetworkTypeNameHandling handling = NetworkTypeNameHandling.None
    )
    {
        // A derived record in a list of its base type fails the type test below and goes to its
        // own codec through the look-up. So does an int? that holds 5, because its GetType() is
        // int.
        if (value is null)
            WriteNull(writer, declaredType);
        else if (value.GetType() == typeof(T))
            Codec<T>.Value.Write(value, writer, declaredType, handling);
        else
            ValueCodec.Of(value.GetType()).WriteObject(value, writer, declaredType, handling);
    }

    private static void WriteNull(NetworkWriter writer, Type? declaredType)
    {
        if (declaredType is null)
            throw new InvalidOperationException("NetworkInternal: Could not serialise null parameter with unknown type");
        // A lone 0 byte can be read back as null just where the codec starts with a presence byte.
        // A null string or list therefore throws here.
        if (!ValueCodec.Of(declaredType).IsNullable)
            throw new InvalidOperationException($"NetworkInternal: Could not serialise null parameter of type {declaredType.FullName}");
        writer.Write(false);
    }
}
