using System.Collections.Concurrent;
using System.Runtime.CompilerServices;

/// <summary>Stalls this process's main thread under the watchdog, and checks the dump that it leaves.</summary>
internal static class StallCheck
{
    private const float ThresholdSeconds = 3;
    private const double TimeoutSeconds = 180;

    public static void Run()
    {
        var data = Directory.CreateTempSubdirectory("duskmire-");
        try
        {
            var dump = File.ReadAllText(StallUntilDumped(data.FullName));
            var mainThread = dump.Split("\n\n").Single(static stack => stack.Contains("(main)"));
            mainThread.ShouldContain(nameof(BlockFrames));
            Directory.GetDirectories(Path.GetTempPath(), "duskmire-image-*").ShouldBeEmpty("No memory image may be left");
        }
        finally
        {
            data.Delete(recursive: true);
        }
    }

    /// <summary>Returns the path of the dump.</summary>
    private static string StallUntilDumped(string dataFolder)
    {
        using var shell = new ProcessShell();
        var world = shell.World;
        using var current = world.Enter();
        world.Application.PersistentFolder = dataFolder;
        var lines = new ConcurrentQueue<string>();
        bool IsDumped() => lines.Any(static line => line.StartsWith("The stacks of"));
        world.Log.Written += (type, text, _) =>
        {
            lines.Enqueue(text);

            // Like an output pipe that nobody reads. The dump must not depend on the log.
            if (type == LogType.Error)
                BlockFrames(world.Clock, IsDumped);
        };
        world.Add(new SceneObject { Components = [new EngineMainThreadLockDetector(ThresholdSeconds, doNotWarnInterval: 600)] });
        world.Step(0);

        world.Post(() => BlockFrames(world.Clock, IsDumped));
        world.Step(0);

        var resumed = world.Clock.RealTime;
        shell.RunUntil(() => world.Clock.RealTime > resumed + 1).ShouldBeTrue("The process must live on");
        lines.Count(static line => line.Contains("Engine Lifecycle not serviced for")).ShouldBe(1);
        return Directory.GetFiles(Path.Combine(dataFolder, "dumps")).ShouldHaveSingleItem();
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    private static void BlockFrames(Clock clock, Func<bool> isOver)
    {
        while (!isOver() && clock.RealTime < TimeoutSeconds)
            MainLoop.Sleep(0.05);
    }
}
