using System.Reflection;
using System.Text.RegularExpressions;

/// <summary>A component that is missing from the tree that it builds never runs, and no error says so.</summary>
public sealed partial class ComponentTreeTests
{
    /// <summary>They are on the object of the component that creates them.</summary>
    private static readonly Type[] AddedByTheirOwner =
    [
        typeof(ARCameraIntegration),
        typeof(ARCardListToggle),
        typeof(LoadingRetry),
        typeof(RandomTipDisplay),
    ];

    [Fact]
    public void EveryComponentAddsItselfToTheTreeThatItBuilds()
    {
        using var world = new World();
        var sources = Directory
            .GetFiles(Path.Combine(world.Application.ContentFolder, "..", "ui"), "*.cs", SearchOption.AllDirectories)
            .ToLookup(static file => Path.GetFileName(file).Split('.')[0], File.ReadAllText);
        var builders = typeof(Kit).Assembly.GetTypes().Where(BuildsTree).Except(AddedByTheirOwner).ToList();

        builders.ShouldNotBeEmpty();
        builders.Where(type => !sources[type.Name.Split('`')[0]].Any(AddsItself().IsMatch)).ShouldBeEmpty();
    }

    /// <summary>The screens of <see cref="ClientUI"/> do not count: it has put them on an object before they build their trees.</summary>
    private static bool BuildsTree(Type type) =>
        type.IsSubclassOf(typeof(Component))
        && !type.IsSubclassOf(typeof(ClientUIElement))
        && type.GetMethods(BindingFlags.Instance | BindingFlags.Public | BindingFlags.DeclaredOnly)
            .Any(static method => method.Name == "Build" && method.ReturnType == typeof(SceneObject));

    /// <summary>Add(this), or <c>this</c> in a list of components. It does not count as the only argument of another call.</summary>
    [GeneratedRegex(@"\bAdd\(this\)|[\[,]\s*this[\],)]")]
    private static partial Regex AddsItself();
}
