using System.Collections.Concurrent;
using System.Reflection;
using Tarvel.Infrastructure;

/// <summary>Connects the components of one entity through their <see cref="AutoWiredAttribute"/> fields.</summary>
public static class AutoWiring
{
    private const BindingFlags DeclaredFields =
        BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    private static readonly ConcurrentDictionary<Type, FieldInfo[]> fieldsByType = new();

    /// <summary>Sets each marked field to the entity's component of the field's class or interface, or to null if there is none.</summary>
    public static void Wire(SceneObject entity)
    {
        foreach (var component in entity.Components)
        {
            foreach (var field in fieldsByType.GetOrAdd(component.GetType(), FindMarkedFields))
                field.SetValue(component, entity.Get(field.FieldType));
        }
    }

    private static FieldInfo[] FindMarkedFields(Type componentType)
    {
        // Reflection lists the private fields of a base class only when it is asked about that class.
        var fields = new List<FieldInfo>();
        for (var type = componentType; type is not null; type = type.BaseType)
            fields.AddRange(type.GetFields(DeclaredFields).Where(field => field.IsDefined(typeof(AutoWiredAttribute))));
        return [.. fields];
    }
}
