using Tarvel.Infrastructure;

/// <summary>Runs a server without a player, and prints how to connect to it.</summary>
internal static class HeadlessRole
{
    public static void Run(World world)
    {
        Announce(world);
        MainLoop.Run(world);
        if (world.Application.ExitCode == 0)
            Console.WriteLine("The server has stopped.");
    }

    private static void Announce(World world)
    {
        var config = ServerSystemConfig.Instance;
        var host = NetworkServices.Instance;
        var data = world.Application.PersistentFolder!;
        var playerFolder = Path.Combine(data, "players");
        var hasPlayerFolder = !config.behindLoadBalancer && PlayerFolder.TryWrite(playerFolder);
        var adminAddress = string.IsNullOrEmpty(config.adminListenAddress) ? "127.0.0.1" : config.adminListenAddress;

        Console.WriteLine("The server is running.");
        Console.WriteLine($"  Players:   {config.advertisedFrontendAddress}, UDP port {config.advertisedFrontendPort}");
        if (host.VOZWebSocketServer.Server is { } services)
            Console.WriteLine($"  Services:  wss://{config.advertisedVOZAddress}:{services.Port}");
        Console.WriteLine($"  Admin:     http://{adminAddress}:{host.AdminWebSocketServer.Server!.Port}");
        Console.WriteLine($"  Monitor:   ws://127.0.0.1:{host.MonitorWebSocketServer.Server!.Port}");
        Console.WriteLine($"  Settings:  {config.ConfigFilePath}");
        Console.WriteLine($"  Data:      {data}");
        if (hasPlayerFolder)
        {
            Console.WriteLine($"Give your players a copy of {playerFolder}. They join with: ./play FOLDER");
            Console.WriteLine("If they need another address or port, set advertisedFrontendAddress or advertisedFrontendPort and restart.");
        }
        Console.WriteLine("Ctrl-C saves everything and stops the server.");
    }
}
