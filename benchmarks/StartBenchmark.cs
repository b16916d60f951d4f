using System.Diagnostics;
using Desktop;
using Tarvel.Infrastructure;

/// <summary>
/// The real program as <c>./play</c> runs it, on a virtual screen, for a returning player: the time until Play can be
/// pressed, and the memory and processor load on the main menu.
/// </summary>
internal static class StartBenchmark
{
    private const int Starts = 3;
    private const double SecondsToSettle = 4;
    private const double SecondsOfIdling = 4;

    public static void Run()
    {
        using var installation = new Installation(hasClient: true);
        PrepareReturningPlayer(installation.DataFolder);

        // The first start also makes the server's keys, which a returning player does not wait for.
        List<double> menuMilliseconds = [];
        for (var start = 0; start <= Starts; start++)
        {
            VirtualScreen.Start(1280, 720);
            installation.Environment["DISPLAY"] = Environment.GetEnvironmentVariable("DISPLAY");
            var begin = Stopwatch.GetTimestamp();
            using var game = installation.Start();
            game.WaitFor(MainMenuButtons.ReadyMessage);
            if (start > 0)
                menuMilliseconds.Add(Stopwatch.GetElapsedTime(begin).TotalMilliseconds);
            if (start == Starts)
                MeasureIdling(game);
            game.Send(ChildProcess.Signal.Terminate);
            game.WaitForExit();
        }
        Figures.Print("menu_ms", Figures.Median(menuMilliseconds));
    }

    private static void MeasureIdling(ChildProcess game)
    {
        using var process = Process.GetProcessById(game.Id);
        MainLoop.Sleep(SecondsToSettle);
        var usedBefore = process.TotalProcessorTime;
        MainLoop.Sleep(SecondsOfIdling);
        process.Refresh();
        Figures.Print("client_mb", process.WorkingSet64 / 1e6);
        Figures.Print("idle_core_share", (process.TotalProcessorTime - usedBefore).TotalSeconds / SecondsOfIdling);
    }

    /// <summary>Leaves a profile past the training, and the identity of its device, in one data folder.</summary>
    private static void PrepareReturningPlayer(string dataFolder)
    {
        using var cluster = new TestCluster();
        var server = cluster.StartServer();

        // A device with a fixed id logs in to this server as it does in solo play.
        var player = cluster.StartPlayer(server, "Wrenfield", static world => world.FixTag("player"));
        player.SkipOnboarding();

        // Otherwise the menu would open under awards and popups.
        foreach (var marks in (string[])["onboarding", "missions", "cmissions"])
            player.Do<NewItemTrackerClient>(tracker => tracker.ViewItems(marks));
        cluster.Step(frames: 2);
        player.LogOut();
        foreach (var process in (TestProcess[])[player, server])
        {
            var folder = process.World.Application.PersistentFolder!;
            process.Stop();
            foreach (var file in Directory.GetFiles(folder, "*", SearchOption.AllDirectories))
            {
                var copy = Path.Combine(dataFolder, Path.GetRelativePath(folder, file));
                Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
                File.Copy(file, copy, overwrite: true);
            }
        }
    }
}
