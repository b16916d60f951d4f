using System.Collections.Concurrent;
using System.Reflection;

namespace Tarvel;

/// <summary>The containers that the objects of a class hold as fields, those of its base classes first.</summary>
internal static class ContainerFields
{
    private static readonly ConcurrentDictionary<Type, (FieldInfo Field, AutoSyncableInfo Info)[]> fields = new();

    public static (FieldInfo Field, AutoSyncableInfo Info)[] Of(Type holder) =>
        fields.GetOrAdd(
            holder,
            static holder =>
                [
                    .. holder
                        .GetFieldsIncludingInheritedPrivate()
                        .Where(static field => field.FieldType.IsAssignableTo(typeof(AutoSyncable)))
                        .Select(field => (field, Describe(holder, field))),
                ]
        );

    private static AutoSyncableInfo Describe(Type holder, FieldInfo field)
    {
        var marks = field.GetCustomAttribute<SyncAutoAttribute>();
        // The compiler names the field behind a property "<Name>k__BackingField".
        var name = field.Name.StartsWith('<') ? field.Name[1..field.Name.IndexOf('>')] : field.Name;
        var syncId = marks?.syncId ?? name;
        return new AutoSyncableInfo(StringHash.Of(syncId), syncId, holder.Name, marks?.target ?? NetworkSyncTarget.OwnerAndOthers);
    }
}
