using System.Reflection;

namespace Tarvel;

public static class TypeExt
{
    private const BindingFlags OwnFields = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    /// <summary>The field of that name nearest to the type; plain reflection hides the private ones of base classes.</summary>
    public static FieldInfo? GetFieldIncludingInheritedPrivate(this Type t, string name) =>
        SelfAndBases(t).Select(type => type.GetField(name, OwnFields)).FirstOrDefault(field => field is not null);

    /// <summary>All fields, those of the root-most class first. One that a subclass declares again comes twice.</summary>
    public static IEnumerable<FieldInfo> GetFieldsIncludingInheritedPrivate(this Type t) =>
        SelfAndBases(t).Reverse().SelectMany(type => type.GetFields(OwnFields));

    private static IEnumerable<Type> SelfAndBases(Type t)
    {
        for (var type = t; type is not null; type = type.BaseType)
            yield return type;
    }
}
