/// <summary>Runs a game server as the whole process of a tool that adds features of its own to it.</summary>
public static class ToolServer
{
    /// <summary>Runs the server until it quits, and returns the exit code.</summary>
    /// <param name="dataName">The name of the data folder, if the environment names none.</param>
    /// <param name="configure">Runs in the server's world before it starts.</param>
    /// <param name="onListening">Runs when the ports are open, before the main loop.</param>
    public static int Run(string dataName, Action<World> configure, Action onListening)
    {
        using var shell = new ProcessShell();
        var world = shell.World;
        using var current = world.Enter();
        if (!shell.TryOpenFolders(dataName))
            return 1;

        configure(world);
        ServerRoot.Declare(world);
        NetworkBootstrap.BootstrapNetwork(autoLoginClient: false);
        if (!shell.RunUntil(static () => ServerRoot.IsListening))
            return 1;

        onListening();
        MainLoop.Run(world);
        return world.Application.ExitCode;
    }
}
