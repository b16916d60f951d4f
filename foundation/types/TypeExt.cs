using System.Reflection;

namespace Tarvel;

public static class TypeExt
{
    private const BindingFlags OwnFields = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    /// <summary>
    /// Returns the named field of the type or its nearest base class. Unlike plain reflection, it finds inherited
    /// private fields.
    /// </summary>
    public static FieldInfo? GetFieldIncludingInheritedPrivate(this Type t, string name) =>
        SelfAndBases(t).Select(type => type.GetField(name, OwnFields)).FirstOrDefault(field => field is not null);

    /// <summary>Returns all fields, base classes first. A field that a subclass redeclares appears twice.</summary>
    public static IEnumerable<FieldInfo> GetFieldsIncludingInheritedPrivate(this Type t) =>
        SelfAndBases(t).Reverse().SelectMany(type => type.GetFields(OwnFields));

    private static IEnumerable<Type> SelfAndBases(Type t)
    {
        for (var type = t; type is not null; type = type.BaseType)
            yield return type;
    }
}
