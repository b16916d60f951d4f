/*
 * Reads collections, records, references and documents on top of the plain values. Elements and
 * records go through the codecs, which may call back into these methods for nested values. The
 * fields must be consumed in the order in which NetworkWriter writes them.
 */
using Newtonsoft.Json.Linq;

namespace Tarvel;

public sealed partial class NetworkReader
{
    /// <summary>Resolves the entities that a message refers to.</summary>
    public NetworkEntityContainer? NetworkEntityContext { get; init; }

    /// <summary>Reads an enum value, without checking that the enumeration defines it.</summary>
    public T ReadEnum<T>()
        where T : struct, Enum => Codec<T>.Value.Read(this);

    public NetworkSerialisable? ReadNetworkSerialisable(Type expectedType) =>
        (NetworkSerialisable?)ValueCodec.Of(expectedType).ReadObject(this);

    public T? ReadNetworkSerialisable<T>()
        where T : NetworkSerialisable => Codec<T>.Value.Read(this);

    public NetworkEntity? ReadNetworkEntity()
    {
        if (!ReadBoolean())
            return null;
        var networkId = ReadInt32();
        // The id has been consumed by now, so an unknown entity or a missing context gives null
        // and leaves the position at the next value.
        return NetworkEntityContext is { } context && context.TryGetNetworkEntityById(networkId, out var entity) ? entity : null;
    }

    public NetworkBehaviour? ReadNetworkBehaviour(Type expectedType)
    {
        if (!ReadBoolean())
            return null;
        var networkId = ReadInt32();
        var syncId = ReadInt32();
        // A behaviour that is not of the expected type also ends as null, not as an exception.
        return
            NetworkEntityContext is { } context
            && context.TryGetNetworkEntityById(networkId, out var entity)
            && entity.TryGetNetworkBehaviour(syncId, out var behaviour)
            && expectedType.IsInstanceOfType(behaviour)
            ? behaviour
            : null;
    }

    public T? ReadNetworkBehaviour<T>()
        where T : NetworkBehaviour => (T?)ReadNetworkBehaviour(typeof(T));

    public Array ReadArray(Type arrayType) => (Array)ValueCodec.Of(arrayType).ReadObject(this)!;

    public T[] ReadArray<T>()
    {
        var array = new T[ReadCount()];
        for (var i = 0; i < array.Length; i++)
            array[i] = Codec<T>.Value.Read(this)!;
        return array;
    }

    public List<T> ReadList<T>()
    {
        var count = ReadCount();
        // ReadCount has bounded the count by the bytes left, so the capacity cannot exceed the
        // message size.
        var list = new List<T>(count);
        for (var i = 0; i < count; i++)
            list.Add(Codec<T>.Value.Read(this)!);
        return list;
    }

    public Dictionary<TK, TV> ReadDictionary<TK, TV>()
        where TK : notnull
    {
        var dictionary = new Dictionary<TK, TV>();
        // No capacity is reserved from this count, and zero or less gives an empty dictionary. A
        // repeated key makes Add throw.
        for (var left = ReadInt32(); left > 0; left--)
            dictionary.Add(Codec<TK>.Value.Read(this)!, Codec<TV>.Value.Read(this)!);
        return dictionary;
    }

    public JObject ReadJObject()
    {
        var document = SimpleJsonLoader.ParseJObject(ReadString());
        // Compact text can pass ReadString and still grow past the limit once it is indented, so
        // the size is checked again.
        ThrowIfNotWritable(document.ToString()); // documents are written with indentation
        return document;
    }

    /// <summary>
    /// Id 0 gives null, an unregistered id throws in the registry's dictionary, and an asset of
    /// another type becomes null through the cast.
    /// </summary>
    public T? ReadScriptableObject<T>()
        where T : class, IDataAsset => NetworkScriptableObjectRegistry.Instance.GetScriptableObject(ReadInt32()) as T;
}
