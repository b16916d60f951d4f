/*
 * Maps a type to the object that writes and reads its values. ValueCodec.Of finds or creates the
 * codec for a run-time type, and Codec<T> keeps the result for a type known at compile time.
 * Callers without a static type use WriteObject and ReadObject, which cast and pass on to the
 * typed Write and Read. Most codecs hold no format of their own but call NetworkWriter and
 * NetworkReader, which come back here for the elements of collections.
 */
using System.Collections.Concurrent;
using System.Numerics;
using System.Runtime.CompilerServices;
using Newtonsoft.Json.Linq;

namespace Tarvel;

/// <summary>Serialises the values of one type. One codec is created for each type and used for arguments, replies and containers.</summary>
internal abstract class ValueCodec
{
    /// <summary>
    /// Starts with the plain types and grows as Of meets others. For a Plain entry, T is inferred
    /// from what the read lambda returns, and that in turn selects the Write overload. The key must
    /// name the same type, or the cast in Codec&lt;T&gt;.Value fails.
    /// </summary>
    private static readonly ConcurrentDictionary<Type, ValueCodec> codecs = new(
        new Dictionary<Type, ValueCodec>
        {
            [typeof(bool)] = Plain(static (writer, value) => writer.Write(value), static reader => reader.ReadBoolean()),
            [typeof(char)] = Plain(static (writer, value) => writer.Write(value), static reader => reader.ReadChar()),
            [typeof(byte)] = Plain(static (writer, value) => writer.Write(value), static reader => reader.ReadByte()),
            [typeof(sbyte)] = Plain(static (writer, value) => writer.Write(value), static reader => reader.ReadSByte()),
            [typeof(short)] = Plain(static (writer, value) => writer.Write(value), static reader => reader.ReadInt16()),
            [typeof(ushort)] = Plain(static (writer, value) => writer.Write(value), static reader => reader.ReadUInt16()),
            [typeof(int)] = Plain(static (writer, value) => writer.Write(value), static reader => reader.ReadInt32()),
            [typeof(uint)] = Plain(static (writer, value) => writer.Write(value), static reader => reader.ReadUInt32()),
            [typeof(long)] = Plain(static (writer, value) => writer.Write(value), static reader => reader.ReadInt64()),
            [typeof(ulong)] = Plain(static (writer, value) => writer.Write(value), static reader => reader.ReadUInt64()),
            [typeof(float)] = Plain(static (writer, value) => writer.Write(value), static reader => reader.ReadSingle()),
            [typeof(double)] = Plain(static (writer, value) => writer.Write(value), static reader => reader.ReadDouble()),
            [typeof(string)] = Plain(static (writer, value) => writer.Write(value), static reader => reader.ReadString()),
            [typeof(Vector2)] = Plain(static (writer, value) => writer.Write(value), static reader => reader.ReadVector2()),
            [typeof(Vector3)] = Plain(static (writer, value) => writer.Write(value), static reader => reader.ReadVector3()),
            [typeof(Vector4)] = Plain(static (writer, value) => writer.Write(value), static reader => reader.ReadVector4()),
            [typeof(Quaternion)] = Plain(static (writer, value) => writer.Write(value), static reader => reader.ReadQuaternion()),
            [typeof(Color)] = Plain(static (writer, value) => writer.Write(value), static reader => reader.ReadColor()),
            [typeof(Color32)] = Plain(static (writer, value) => writer.Write(value), static reader => reader.ReadColor32()),
            [typeof(Matrix4x4)] = Plain(static (writer, value) => writer.Write(value), static reader => reader.ReadMatrix4x4()),
            [typeof(Rect)] = Plain(static (writer, value) => writer.Write(value), static reader => reader.ReadRect()),
            [typeof(Ray)] = Plain(static (writer, value) => writer.Write(value), static reader => reader.ReadRay()),
            [typeof(Plane)] = Plain(static (writer, value) => writer.Write(value), static reader => reader.ReadPlane()),
            [typeof(JObject)] = Plain(static (writer, value) => writer.Write(value), static reader => reader.ReadJObject()),
            // A reader as an argument forwards the rest of its message unchanged, and a handler that declares one reads the rest itself.
            [typeof(NetworkReader)] = new PlainCodec<NetworkReader>(
                static (writer, value) => writer.Write(value.TakeRest()),
                static reader => reader,
                isSerialisable: false
            ),
        }
    );

    /// <summary>
    /// Two threads may both run Make for a new type, but GetOrAdd gives both the one codec that was
    /// stored.
    /// </summary>
    public static ValueCodec Of(Type type) => codecs.TryGetValue(type, out var codec) ? codec : codecs.GetOrAdd(type, Make);

    /// <summary>
    /// Can be asked before a value exists, because Of returns a NoCodec for an unsupported type
    /// instead of throwing.
    /// </summary>
    public virtual bool IsSerialisable => true;

    /// <summary>Whether "none" has a form: a presence byte of 0.</summary>
    public virtual bool IsNullable => false;

    /// <summary>
    /// The value must not be null: NetworkInternal handles null before it gets here. The declared
    /// type matters to records, which compare it with their own type under Auto.
    /// </summary>
    public abstract void WriteObject(object value, NetworkWriter writer, Type? declaredType, NetworkTypeNameHandling handling);

    public abstract object? ReadObject(NetworkReader reader);

    private static PlainCodec<T> Plain<T>(Action<NetworkWriter, T> write, Func<NetworkReader, T> read) =>
        new(write, read, isSerialisable: true);

    /// <summary>
    /// The first match wins, so the order matters: a type that is both a NetworkSerialisable and an
    /// IDataAsset is sent by its content, not by its registry id.
    /// </summary>
    private static ValueCodec Make(Type type)
    {
        if (type.IsEnum)
            return Make(typeof(EnumCodec<>), type);
        if (type.IsAssignableTo(typeof(NetworkSerialisable)))
            return Make(typeof(RecordCodec<>), type);
        if (type.IsAssignableTo(typeof(NetworkEntity)))
            return Make(typeof(EntityCodec<>), type);
        if (type.IsAssignableTo(typeof(NetworkBehaviour)))
            return Make(typeof(BehaviourCodec<>), type);
        if (type.IsAssignableTo(typeof(IDataAsset)))
            return Make(typeof(AssetCodec<>), type);
        // Arrays and lists pass on their element type, since ArrayCodec<int> is the codec of
        // int[]. An array such as int[,] is not an SZ array and falls through to NoCodec.
        if (type.IsSZArray)
            return Make(typeof(ArrayCodec<>), type.GetElementType()!);
        if (type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>))
            return Make(typeof(ListCodec<>), type.GetGenericArguments()[0]);
        // Dictionaries and nullable value types such as int? end here as well.
        return Make(typeof(NoCodec<>), type);
    }

    private static ValueCodec Make(Type codec, Type type) => (ValueCodec)Activator.CreateInstance(codec.MakeGenericType(type))!;
}

internal abstract class ValueCodec<T> : ValueCodec
{
    public abstract void Write(T value, NetworkWriter writer, Type? declaredType, NetworkTypeNameHandling handling);

    public abstract T? Read(NetworkReader reader);

    public sealed override void WriteObject(object value, NetworkWriter writer, Type? declaredType, NetworkTypeNameHandling handling) =>
        Write((T)value, writer, declaredType, handling);

    public sealed override object? ReadObject(NetworkReader reader) => Read(reader);
}

/// <summary>The codec of a type known at compile time, without a look-up.</summary>
internal static class Codec<T>
{
    /// <summary>
    /// Resolved once for each T, on first use. The cast holds because Of returns a codec derived
    /// from ValueCodec&lt;T&gt; for typeof(T).
    /// </summary>
    public static readonly ValueCodec<T> Value = (ValueCodec<T>)ValueCodec.Of(typeof(T));
}

internal sealed class PlainCodec<T>(Action<NetworkWriter, T> write, Func<NetworkReader, T> read, bool isSerialisable) : ValueCodec<T>
{
    public override bool IsSerialisable => isSerialisable;

    /// <summary>
    /// The declared type and the handling are ignored, so a plain value never carries a type id.
    /// </summary>
    public override void Write(T value, NetworkWriter writer, Type? declaredType, NetworkTypeNameHandling handling) => write(writer, value);

    public override T Read(NetworkReader reader) => read(reader);
}

/// <summary>Serialises an enumeration as a 32-bit integer, whatever its underlying type.</summary>
internal sealed class EnumCodec<T> : ValueCodec<T>
    where T : struct, Enum
{
    /// <summary>
    /// Guards the bit casts below, which need T to be as wide as an int.
    /// </summary>
    private static readonly bool isInt32 = Enum.GetUnderlyingType(typeof(T)) == typeof(int);

    /// <summary>
    /// Convert throws an OverflowException for a value outside the range of int, such as
    /// 3,000,000,000 in an enumeration based on uint.
    /// </summary>
    public override void Write(T value, NetworkWriter writer, Type? declaredType, NetworkTypeNameHandling handling) =>
        writer.Write(isInt32 ? Unsafe.BitCast<T, int>(value) : Convert.ToInt32(value));

    public override T Read(NetworkReader reader)
    {
        var number = reader.ReadInt32();
        // ToObject keeps just the bits that fit the underlying type: 300 read for an enumeration
        // based on byte becomes 44.
        return isInt32 ? Unsafe.BitCast<int, T>(number) : (T)Enum.ToObject(typeof(T), number);
    }
}

internal sealed class EntityCodec<T> : ValueCodec<T>
    where T : NetworkEntity
{
    /// <summary>
    /// An entity subclass can still be written, because the codec is chosen by run-time type and
    /// Write sends just presence and id. It cannot be declared by the receiver, though: reading
    /// works for NetworkEntity itself, and for a subclass it throws.
    /// </summary>
    public override bool IsSerialisable => typeof(T) == typeof(NetworkEntity);

    public override void Write(T value, NetworkWriter writer, Type? declaredType, NetworkTypeNameHandling handling) => writer.Write(value);

    public override T? Read(NetworkReader reader) => IsSerialisable ? (T?)reader.ReadNetworkEntity() : throw NoCodec<T>.CannotRead;
}

internal sealed class BehaviourCodec<T> : ValueCodec<T>
    where T : NetworkBehaviour
{
    /// <summary>
    /// The 0 byte that NetworkInternal writes for null is the presence byte that
    /// ReadNetworkBehaviour checks first.
    /// </summary>
    public override bool IsNullable => true;

    public override void Write(T value, NetworkWriter writer, Type? declaredType, NetworkTypeNameHandling handling) => writer.Write(value);

    public override T? Read(NetworkReader reader) => reader.ReadNetworkBehaviour<T>();
}

/// <summary>
/// IsNullable stays false because "none" is the four-byte id 0 here, not a presence byte. A single
/// 0 byte would leave the reader three bytes short.
/// </summary>
internal sealed class AssetCodec<T> : ValueCodec<T>
    where T : class, IDataAsset
{
    public override void Write(T value, NetworkWriter writer, Type? declaredType, NetworkTypeNameHandling handling) => writer.Write(value);

    public override T? Read(NetworkReader reader) => reader.ReadScriptableObject<T>();
}

internal sealed class ArrayCodec<T> : ValueCodec<T[]>
{
    /// <summary>
    /// Asks down to the innermost element: int[][] asks int[], which asks int.
    /// </summary>
    public override bool IsSerialisable => Codec<T>.Value.IsSerialisable;

    /// <summary>
    /// The array's own declared type is dropped. NetworkWriter declares the elements as T, so under
    /// Auto a derived record in the array carries its type id.
    /// </summary>
    public override void Write(T[] value, NetworkWriter writer, Type? declaredType, NetworkTypeNameHandling handling) =>
        writer.Write(value, handling);

    public override T[] Read(NetworkReader reader) => reader.ReadArray<T>();
}

/// <summary>
/// Has the same form as an array, a count and then the elements, so a receiver may declare int[]
/// for a List&lt;int&gt; that was sent.
/// </summary>
internal sealed class ListCodec<T> : ValueCodec<List<T>>
{
    public override bool IsSerialisable => Codec<T>.Value.IsSerialisable;

    public override void Write(List<T> value, NetworkWriter writer, Type? declaredType, NetworkTypeNameHandling handling) =>
        writer.Write(value, handling);

    public override List<T> Read(NetworkReader reader) => reader.ReadList<T>();
}

/// <summary>
/// Stands in the table for a type without a form, so that the failure comes with the first write or
/// read and names the type.
/// </summary>
internal sealed class NoCodec<T> : ValueCodec<T>
{
    /// <summary>
    /// Creates a new exception at each access. EntityCodec throws it too.
    /// </summary>
    public static InvalidOperationException CannotRead =>
        new($"NetworkInternal: Could not deserialise parameter of type {typeof(T).FullName}");

    public override bool IsSerialisable => false;

    public override void Write(T value, NetworkWriter writer, Type? declaredType, NetworkTypeNameHandling handling) =>
        throw new InvalidOperationException($"NetworkInternal: Could not serialise parameter of type {typeof(T).FullName}");

    public override T Read(NetworkReader reader) => throw CannotRead;
}
