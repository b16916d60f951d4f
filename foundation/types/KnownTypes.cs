using System.Reflection;

namespace Tarvel;

/// <summary>
/// The types that are found by reflection: records, converters, profile blocks. The assemblies are loaded explicitly, because .NET
/// loads one only when one of its types is first used.
/// </summary>
public static class KnownTypes
{
    // No UI assembly is listed, because a server must not load one. The test fixtures exist only beside tests and tools.
    private static readonly string[] assemblyNames = ["Foundation", "Net", "Services", "Game", "Shared.Net", "Shared.Game"];
    private static readonly Lazy<Type[]> all = new(() => [.. Assemblies().Distinct().SelectMany(assembly => assembly.GetTypes())]);

    public static IReadOnlyList<Type> All => all.Value;

    /// <summary>Returns the concrete classes and structs that are assignable to T.</summary>
    public static IEnumerable<Type> ThatAre<T>() =>
        all.Value.Where(static type =>
            type is { IsAbstract: false, IsInterface: false, ContainsGenericParameters: false } && type.IsAssignableTo(typeof(T))
        );

    private static IEnumerable<Assembly> Assemblies()
    {
        foreach (var name in assemblyNames)
            if (File.Exists(Path.Combine(AppContext.BaseDirectory, name + ".dll")))
                yield return Assembly.Load(name);
        if (Assembly.GetEntryAssembly() is { } program)
            yield return program; // a test's own types
    }
}
