using System.Reflection;
using System.Runtime.Loader;

/// <summary>
/// The runtime calls this class before the game's Main, because DOTNET_STARTUP_HOOKS names this assembly. So the check drives the
/// very program that players run, and that program needs no scripted player of its own.
/// </summary>
internal static class StartupHook
{
    public const string RoleVariable = "PLAY_CHECK_ROLE";

    /// <summary>Also runs in the build tools that the scripts start, so it must not name a type of the game.</summary>
    public static void Initialize()
    {
        if (Assembly.GetEntryAssembly()?.GetName().Name != "duskmire")
            return;
        var ownAssemblies = new AssemblyDependencyResolver(typeof(StartupHook).Assembly.Location);
        AssemblyLoadContext.Default.Resolving += (context, name) =>
            ownAssemblies.ResolveAssemblyToPath(name) is { } path ? context.LoadFromAssemblyPath(path) : null;
        AttachToFirstWorld();
    }

    /// <summary>No static field holds the world. But it is current whenever the running game loads another assembly.</summary>
    private static void AttachToFirstWorld()
    {
        var isAttached = false;
        _ = World.CurrentOrNull; // Loads the engine now. The handler could not do so while the engine is being loaded.
        AppDomain.CurrentDomain.AssemblyLoad += (_, _) =>
        {
            if (World.CurrentOrNull is { } world && !Interlocked.Exchange(ref isAttached, true))
                world.Post(() => Attach(world));
        };
    }

    private static void Attach(World world)
    {
        Console.WriteLine(Milestones.Attached);
        var hasFailed = false;
        world.Log.Written += (type, _, _) =>
        {
            var isError = type is LogType.Error or LogType.Assert or LogType.Exception;
            if (isError && !Interlocked.Exchange(ref hasFailed, true))
                world.Application.Fail("play-check: an error was logged");
        };

        var role = Enum.Parse<Role>(Environment.GetEnvironmentVariable(RoleVariable)!);
        Component script = role == Role.Server ? new OnboardingSkipper() : new WindowPlayer(role);
        world.Add(new SceneObject("Play check") { SurvivesSceneChange = true, Components = [script] });
    }
}
