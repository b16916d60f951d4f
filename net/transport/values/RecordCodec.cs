using System.Linq.Expressions;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Tarvel;

internal interface IRecordCodec
{
    /// <summary>Creates a record and reads its fields, without the null marker and type id before them.</summary>
    object ReadFields(NetworkReader reader);
}

internal sealed class RecordCodec<T> : ValueCodec<T>, IRecordCodec
    where T : NetworkSerialisable
{
    private static readonly int typeId = StringHash.Of(typeof(T).FullName!);
    private static readonly Lazy<Func<T>> create = new(FindConstructor);

    public override bool IsNullable => true;

    public override void Write(T value, NetworkWriter writer, Type? declaredType, NetworkTypeNameHandling handling)
    {
        var hasTypeId = handling == NetworkTypeNameHandling.Auto ? typeof(T) != declaredType : handling != NetworkTypeNameHandling.None;
        writer.Write(true);
        writer.Write(hasTypeId);
        if (hasTypeId)
            writer.Write(typeId);
        value.Serialise(writer);
    }

    public override T? Read(NetworkReader reader)
    {
        if (!reader.ReadBoolean())
            return default;
        // Records can be nested. A hostile message must not overflow the stack, which cannot be caught.
        RuntimeHelpers.EnsureSufficientExecutionStack();
        if (reader.ReadBoolean() && reader.ReadInt32() is var id && id != typeId)
            return (T)RecordTypes.Find(id, typeof(T)).ReadFields(reader);
        return ReadFields(reader);
    }

    object IRecordCodec.ReadFields(NetworkReader reader) => ReadFields(reader);

    private static T ReadFields(NetworkReader reader)
    {
        var record = create.Value();
        record.Deserialise(reader);
        return record;
    }

    private static Func<T> FindConstructor()
    {
        if (typeof(T).IsValueType)
            return static () => default!;
        var constructor = typeof(T).IsAbstract
            ? null
            : typeof(T).GetConstructor(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic, []);
        if (constructor is null)
            throw new MissingMethodException($"{typeof(T).FullName} arrived, but has no constructor without arguments");
        return Expression.Lambda<Func<T>>(Expression.New(constructor)).Compile();
    }
}

/// <summary>The record types by the hash of their full name.</summary>
internal static class RecordTypes
{
    private static readonly Lazy<Dictionary<int, Type>> byId = new(() =>
    {
        var types = new Dictionary<int, Type>();
        foreach (var type in KnownTypes.ThatAre<NetworkSerialisable>())
            types.TryAdd(StringHash.Of(type.FullName!), type);
        return types;
    });

    /// <summary>Finds the type that the sender names, and checks that it is assignable to the expected one.</summary>
    public static IRecordCodec Find(int id, Type expected) =>
        byId.Value.TryGetValue(id, out var type) && type.IsAssignableTo(expected)
            ? (IRecordCodec)ValueCodec.Of(type)
            : throw new InvalidDataException($"No {expected.FullName} has the type id {id}");

    /// <summary>Reads new content into a record, so that a changed element stays the same object on the mirror.</summary>
    public static T ReadInto<T>(T? record, NetworkReader reader)
    {
        if (record is not NetworkSerialisable present)
            return (T)((IRecordCodec)Codec<T>.Value).ReadFields(reader);
        present.Deserialise(reader);
        return (T)present;
    }
}
