using System.Collections;
using System.Collections.Concurrent;
using System.Reflection;

namespace Engine;

/// <summary>
/// Implements <see cref="SceneObject.Copy"/>. An object that came from a <see cref="Template"/> is built anew, so its private
/// fields, closures and clips point into the copy. Any other object gets fresh components of the same classes. Either way the
/// copy then takes over the values of all public fields and settable properties.
/// </summary>
internal sealed class Copier
{
    private const BindingFlags Declared = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    private static readonly ConcurrentDictionary<Type, Member[]> PublicMembers = new();

    private readonly SceneObject root;

    /// <summary>From the objects, placements and components of the original to those of the copy.</summary>
    private readonly Dictionary<object, object> counterparts = new(ReferenceEqualityComparer.Instance);

    /// <summary>Original components whose counterparts were built by a template.</summary>
    private readonly HashSet<Component> rebuilt = new(ReferenceEqualityComparer.Instance);

    /// <summary>Original components whose counterparts have not taken over their values yet.</summary>
    private readonly List<Component> pending = [];

    private Copier(SceneObject root) => this.root = root;

    /// <param name="attach">Adds the copy to a world.</param>
    /// <exception cref="InvalidOperationException">A component cannot be copied. No copy is left in the world.</exception>
    public static SceneObject Copy(SceneObject original, Action<SceneObject> attach)
    {
        var copier = new Copier(original);
        var copy = copier.Build(original);
        copier.TakeValues();
        attach(copy);

        // Components add children when they are created, so only now is it known what the template does not provide.
        try
        {
            copier.Complete(original);
            copier.TakeValues();
        }
        catch (InvalidOperationException)
        {
            copy.DestroyNow();
            throw;
        }
        return copy;
    }

    private SceneObject Build(SceneObject original)
    {
        if (original.Template is { } template)
        {
            var built = template.Build();
            Pair(original, built);
            Match(original, built);
            return built;
        }

        var copy = new SceneObject(original.Name, original.Placement.Copy());
        Pair(original, copy);
        foreach (var component in original.Components)
            copy.Add(Build(component));
        foreach (var child in original.Children)
            copy.Add(Build(child));
        return copy;
    }

    private Component Build(Component original)
    {
        var type = original.GetType();
        if (type.GetConstructor(Type.EmptyTypes) is null)
            throw Refusal(original, "it has no constructor without parameters");
        if (FindPrivateReference(original) is { } field)
            throw Refusal(original, $"its field {field.Name} points into the original");

        var copy = (Component)Activator.CreateInstance(type)!;
        counterparts[original] = copy;
        pending.Add(original);
        return copy;
    }

    private void Pair(SceneObject original, SceneObject copy)
    {
        if (copy.Placement.GetType() != original.Placement.GetType())
            copy.Placement = original.Placement.Copy();
        counterparts[original] = copy;
        counterparts[original.Placement] = copy.Placement;
        copy.Name = original.Name;
        copy.Tag = original.Tag;
        copy.Layer = original.Layer;
        copy.IsActive = original.IsActive;
        copy.Placement.CopyFrom(original.Placement);
    }

    /// <summary>
    /// Pairs what a template has built with the original: components by class, children by the name they were declared with.
    /// </summary>
    private void Match(SceneObject original, SceneObject built)
    {
        foreach (var component in original.Components.Where(IsUnpaired))
        {
            if (built.Components.FirstOrDefault(other => other.GetType() == component.GetType() && IsUnclaimed(other)) is not { } match)
                continue;
            counterparts[component] = match;
            rebuilt.Add(component);
            pending.Add(component);
        }
        foreach (var child in original.Children)
        {
            if (
                IsUnpaired(child)
                && built.Children.FirstOrDefault(other => other.DeclaredName == child.DeclaredName && IsUnclaimed(other)) is { } match
            )
                Pair(child, match);
            if (counterparts.TryGetValue(child, out var counterpart))
                Match(child, (SceneObject)counterpart);
        }
    }

    /// <summary>Adds what the original has gained since its template built it, and removes what it has lost.</summary>
    private void Complete(SceneObject original)
    {
        var copy = (SceneObject)counterparts[original];
        Match(original, copy);
        foreach (var lost in copy.Components.Where(IsUnclaimed).ToArray())
            lost.DestroyNow();
        foreach (var lost in copy.Children.Where(IsUnclaimed).ToArray())
            lost.DestroyNow();

        var components = original.Components.Where(IsUnpaired).ToArray().Select(Build).ToArray();
        var children = original.Children.Where(IsUnpaired).ToArray().Select(Build).ToArray();
        TakeValues();
        foreach (var component in components)
            copy.Add(component);
        foreach (var child in children)
            copy.Add(child);

        foreach (var child in original.Children)
        {
            ((SceneObject)counterparts[child]).MoveToLast();
            Complete(child);
        }
    }

    private bool IsUnpaired(EngineObject original) => !counterparts.ContainsKey(original);

    private bool IsUnclaimed(EngineObject built) => !counterparts.Values.Any(claimed => ReferenceEquals(claimed, built));

    /// <summary>References are set first, since other setters use them, and handlers last, so that no setter calls one.</summary>
    private void TakeValues()
    {
        var values = pending
            .SelectMany(original => MembersOf(original.GetType()).Select(member => (original, member, value: ValueFor(original, member))))
            .OrderBy(static entry => entry.member.Rank)
            .ToList();
        foreach (var (original, member, _) in values.Where(static entry => entry.member.IsHandler))
            member.Set(counterparts[original], null);
        foreach (var (original, member, value) in values)
            member.Set(counterparts[original], value);
        foreach (var original in pending)
            ((Component)counterparts[original]).IsEnabled = original.IsEnabled;
        pending.Clear();
    }

    private object? ValueFor(Component original, Member member)
    {
        if (TryMap(member.Get(original), out var mapped))
            return mapped;
        return rebuilt.Contains(original)
            ? member.Get(counterparts[original])
            : throw Refusal(original, $"its member {member.Name} points into the original");
    }

    /// <summary>Returns false for a value that points into the original in a way that cannot be redirected, such as a closure.</summary>
    private bool TryMap(object? value, out object? mapped)
    {
        mapped = value;
        switch (value)
        {
            case null:
                return true;
            case EngineObject or Placement:
                return !IsInTree(value) || counterparts.TryGetValue(value, out mapped);
            case Delegate { HasSingleTarget: true, Target: { } target } handler when counterparts.TryGetValue(target, out var counterpart):
                mapped = Delegate.CreateDelegate(handler.GetType(), counterpart, handler.Method);
                return true;
            case Array { Rank: 1 } array:
                mapped = array.Clone();
                return TryMapItems((IList)mapped);
            case IList when value.GetType() is { IsGenericType: true } type && type.GetGenericTypeDefinition() == typeof(List<>):
                mapped = Activator.CreateInstance(type, value)!;
                return TryMapItems((IList)mapped);
            default:
                return !Reaches(value, IsInTree);
        }
    }

    private bool TryMapItems(IList items)
    {
        for (var i = 0; i < items.Count; i++)
        {
            if (!TryMap(items[i], out var mapped))
                return false;
            items[i] = mapped;
        }
        return true;
    }

    /// <summary>
    /// Finds a reference into the tree that a fresh component would lack. A writable field that points to the component's own
    /// object or above is taken for a cache that refills itself, and subscriptions to events stay with the original.
    /// </summary>
    private FieldInfo? FindPrivateReference(Component component)
    {
        var copied = MembersOf(component.GetType()).Select(static member => member.Name).ToHashSet();
        return FieldsOf(component.GetType(), typeof(Component))
            .Where(field => !copied.Contains(field.Name) && !copied.Contains(PropertyBehind(field)))
            .Where(static field => !field.FieldType.IsValueType && field.DeclaringType!.GetEvent(field.Name, Declared) is null)
            .FirstOrDefault(field => Reaches(field.GetValue(component), target => IsInTree(target) && !IsCache(field, target)));

        bool IsCache(FieldInfo field, object target) =>
            ReferenceEquals(target, component) || field.IsAssembly || (!field.IsInitOnly && IsWithin(component.Object, ObjectOf(target)));

        static string PropertyBehind(FieldInfo field) => field.Name.TrimStart('<').Split('>')[0];
    }

    /// <summary>Searches through closures, collections and plain objects, but not through other scene objects or the world.</summary>
    private static bool Reaches(object? start, Func<object, bool> isTarget)
    {
        const int maxDepth = 8;
        var visited = new HashSet<object>(ReferenceEqualityComparer.Instance);
        return Search(start, 0);

        bool Search(object? value, int depth)
        {
            if (value is EngineObject or Placement)
                return isTarget(value);
            if (value is null or string or World or Wait or MemberInfo or Pointer || value.GetType().IsPrimitive)
                return false;
            if (depth > maxDepth || !visited.Add(value))
                return false;
            return value switch
            {
                Delegate handler => handler.GetInvocationList().Any(call => Search(call.Target, depth + 1)),
                Array array => HoldsReferences(array.GetType().GetElementType()!)
                    && array.Cast<object?>().Any(item => Search(item, depth + 1)),
                _ => FieldsOf(value.GetType(), typeof(object)).Any(field => Search(field.GetValue(value), depth + 1)),
            };
        }
    }

    private static bool HoldsReferences(Type type) =>
        !type.IsPrimitive && (!type.IsValueType || type.GetFields(Declared).Any(static field => HoldsReferences(field.FieldType)));

    private bool IsInTree(object value) => IsWithin(ObjectOf(value), root);

    private static bool IsWithin(SceneObject? inner, SceneObject? outer) =>
        inner is not null && (ReferenceEquals(inner, outer) || IsWithin(inner.Parent, outer));

    private static SceneObject? ObjectOf(object value) =>
        value switch
        {
            SceneObject sceneObject => sceneObject,
            Component { HasObject: true } component => component.Object,
            Placement placement => placement.Object,
            _ => null,
        };

    private InvalidOperationException Refusal(Component component, string reason) =>
        new(
            $"{root.Name} cannot be copied because of the {component.GetType().Name} on {component.Object.Name}: {reason}. Build it with a Template."
        );

    private static IEnumerable<FieldInfo> FieldsOf(Type type, Type excludedBase) =>
        type == excludedBase || type.BaseType is null ? [] : FieldsOf(type.BaseType, excludedBase).Concat(type.GetFields(Declared));

    private static Member[] MembersOf(Type type) => PublicMembers.GetOrAdd(type, static type => [.. FindMembers(type)]);

    /// <summary>
    /// Returns the copyable members of a component class: base classes first, in order of declaration.
    /// </summary>
    private static IEnumerable<Member> FindMembers(Type type)
    {
        if (type == typeof(Component))
            yield break;
        foreach (var member in FindMembers(type.BaseType!))
            yield return member;
        foreach (var property in type.GetProperties(Declared))
            if (property is { GetMethod.IsPublic: true, SetMethod.IsPublic: true } && property.GetIndexParameters().Length == 0)
                yield return new Member(property.Name, property.PropertyType, property.GetValue, property.SetValue);
        foreach (var field in type.GetFields(Declared))
            if (field is { IsPublic: true, IsInitOnly: false })
                yield return new Member(field.Name, field.FieldType, field.GetValue, field.SetValue);
    }

    private sealed record Member(string Name, Type Type, Func<object, object?> Get, Action<object, object?> Set)
    {
        public bool IsHandler => Type.IsSubclassOf(typeof(Delegate));

        public int Rank =>
            IsHandler ? 2
            : Type.IsSubclassOf(typeof(EngineObject)) ? 0
            : 1;
    }
}
