using System.Collections.Concurrent;
using System.Reflection;

namespace Engine;

/// <summary>
/// Copies a tree of objects, with new components that get the values of the public fields and properties. References within the
/// tree are redirected to the copy, other references are shared, and event handlers are not copied.
/// </summary>
internal sealed class Copier
{
    private static readonly ConcurrentDictionary<Type, Member[]> Members = new();
    private readonly Dictionary<object, object> counterparts = new(ReferenceEqualityComparer.Instance);

    public static SceneObject Copy(SceneObject original)
    {
        var copier = new Copier();
        var copy = copier.Build(original);
        copier.TakeValues(original);
        return copy;
    }

    private SceneObject Build(SceneObject original)
    {
        var copy = new SceneObject(original.Name, original.Placement.Copy())
        {
            Tag = original.Tag,
            Layer = original.Layer,
            IsActive = original.IsActive,
            Components = [.. original.Components.Select(Build)],
            Children = [.. original.Children.Select(Build)],
        };
        counterparts[original] = copy;
        return copy;
    }

    private Component Build(Component original)
    {
        var copy = (Component)Activator.CreateInstance(original.GetType())!;
        copy.IsEnabled = original.IsEnabled;
        counterparts[original] = copy;
        return copy;
    }

    private void TakeValues(SceneObject original)
    {
        foreach (var component in original.Components)
        foreach (var member in Members.GetOrAdd(component.GetType(), static type => [.. MembersOf(type)]))
            member.Set(counterparts[component], Counterpart(member.Get(component)));
        foreach (var child in original.Children)
            TakeValues(child);
    }

    private object? Counterpart(object? value)
    {
        switch (value)
        {
            case EngineObject:
                return counterparts.GetValueOrDefault(value, value);
            case Delegate { Target: { } target } handler when counterparts.TryGetValue(target, out var counterpart):
                return Delegate.CreateDelegate(handler.GetType(), counterpart, handler.Method);
            case Array array:
                var copy = (Array)array.Clone();
                if (value is EngineObject?[])
                    for (var i = 0; i < copy.Length; i++)
                        copy.SetValue(Counterpart(copy.GetValue(i)), i);
                return copy;
            default:
                return value;
        }
    }

    private readonly record struct Member(Func<object, object?> Get, Action<object, object?> Set);

    /// <summary>Returns the members to copy in declaration order, base classes first.</summary>
    private static IEnumerable<Member> MembersOf(Type type)
    {
        if (type == typeof(Component))
            yield break;
        foreach (var member in MembersOf(type.BaseType!))
            yield return member;
        const BindingFlags own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.DeclaredOnly;
        foreach (var property in type.GetProperties(own))
            if (
                property.GetMethod is { IsPublic: true }
                && property.SetMethod is { IsPublic: true }
                && property.GetIndexParameters().Length == 0
            )
                yield return new Member(property.GetValue, property.SetValue);
        foreach (var field in type.GetFields(own))
            if (!field.IsInitOnly)
                yield return new Member(field.GetValue, field.SetValue);
    }
}
