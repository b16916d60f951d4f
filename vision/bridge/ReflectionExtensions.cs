using System.Reflection;

namespace Tarvel;

/// <summary>Reaches members by name, public or not. On a <see cref="Type"/> they are its static members.</summary>
public static class ReflectionExtensions
{
    private const BindingFlags Static = BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Static;
    private const BindingFlags Declared = BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Instance | BindingFlags.DeclaredOnly;

    public static object? RGet(this Type type, string fieldOrPropertyName) => GetValue(FindStatic(type, fieldOrPropertyName), null);

    public static void RSet(this Type type, string fieldOrPropertyName, object? value) =>
        SetValue(FindStatic(type, fieldOrPropertyName), null, value);

    public static object? RGet(this object o, string fieldOrPropertyName) => GetValue(FindInstance(o, fieldOrPropertyName), o);

    public static void RSet(this object o, string fieldOrPropertyName, object? value) =>
        SetValue(FindInstance(o, fieldOrPropertyName), o, value);

    public static object? RInvoke(this Type type, string methodName, params object?[] arguments)
    {
        var method =
            FindMethod(methodName, arguments, type, type.GetMethods(Static), "static")
            ?? throw Error(type, $"contains no static methods called {methodName} matching these arguments");
        return method.Invoke(null, arguments);
    }

    public static object? RInvoke(this object o, string methodName, params object?[] arguments)
    {
        foreach (var type in o.GetType().AllSuperTypes())
            if (FindMethod(methodName, arguments, type, type.GetMethods(Declared), "instance") is { } method)
                return method.Invoke(o, arguments);
        throw Error(o.GetType(), $"contains no instance methods called {methodName} matching these arguments");
    }

    public static object? RGetIndex(this object o, params object?[] indexes) => o.RInvoke("get_" + GetIndexerName(o), indexes);

    public static void RSetIndex(this object o, params object?[] indexesThenValue) =>
        o.RInvoke("set_" + GetIndexerName(o), indexesThenValue);

    public static object RNew(this Type type, params object?[] arguments) =>
        Array.FindAll(type.GetConstructors(Declared), constructor => CouldMatch(constructor, arguments)) switch
        {
            [var only] => only.Invoke(arguments),
            [] => throw Error(type, "contains no constructors matching these arguments"),
            _ => throw Error(type, "contains multiple constructors matching these arguments"),
        };

    /// <summary>The type, its base classes from the nearest on, then its interfaces.</summary>
    public static IEnumerable<Type> AllSuperTypes(this Type type)
    {
        for (var current = type; current is not null; current = current.BaseType)
            yield return current;
        foreach (var implemented in type.GetInterfaces())
            yield return implemented;
    }

    private static string GetIndexerName(object o) =>
        o.GetType()
            .AllSuperTypes()
            .Select(static type => type.GetCustomAttribute<DefaultMemberAttribute>(inherit: false)?.MemberName)
            .FirstOrDefault(static name => name is not null)
        ?? throw Error(o.GetType(), "does not contain an indexer");

    private static MethodInfo? FindMethod(
        string methodName,
        object?[] arguments,
        Type type,
        MethodInfo[] methods,
        string staticOrInstance
    ) =>
        Array.FindAll(methods, method => method.Name == methodName && CouldMatch(method, arguments)) switch
        {
            [] => null,
            [var only] => only,
            _ => throw Error(type, $"contains multiple {staticOrInstance} methods called {methodName} matching these arguments"),
        };

    /// <summary>A null argument matches any parameter.</summary>
    private static bool CouldMatch(MethodBase methodOrConstructor, object?[] arguments)
    {
        var parameters = methodOrConstructor.GetParameters();
        return parameters.Length == arguments.Length
            && parameters.Zip(arguments).All(static pair => pair.Second is null || pair.First.ParameterType.IsInstanceOfType(pair.Second));
    }

    private static MemberInfo FindStatic(Type type, string name) =>
        FindFieldOrProperty(type, name, Static) ?? throw Error(type, $"does not contain a static field or property called {name}");

    private static MemberInfo FindInstance(object o, string name) =>
        o.GetType()
            .AllSuperTypes()
            .Select(type => FindFieldOrProperty(type, name, Declared))
            .FirstOrDefault(static found => found is not null)
        ?? throw Error(o.GetType(), $"does not contain an instance field or property called {name}");

    private static MemberInfo? FindFieldOrProperty(Type type, string name, BindingFlags flags) =>
        (MemberInfo?)type.GetField(name, flags) ?? type.GetProperty(name, flags);

    private static object? GetValue(MemberInfo member, object? target) =>
        member is FieldInfo field ? field.GetValue(target) : ((PropertyInfo)member).GetValue(target);

    private static void SetValue(MemberInfo member, object? target, object? value)
    {
        if (member is FieldInfo field)
            field.SetValue(target, value);
        else
            ((PropertyInfo)member).SetValue(target, value);
    }

    private static InvalidOperationException Error(Type type, string problem) => new($"Type {type.FullName} {problem}");
}
