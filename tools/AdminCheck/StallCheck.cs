using System.Collections.Concurrent;
using System.Runtime.CompilerServices;

/// <summary>Stalls this process's main thread under the watchdog, and checks the dump that it leaves.</summary>
internal static class StallCheck
{
    private const float ThresholdSeconds = 3;
    private const int TimeoutSeconds = 180;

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
        using var dumped = new ManualResetEventSlim();
        world.Log.Written += (type, text, _) =>
        {
            lines.Enqueue(text);
            if (text.StartsWith("The stacks of"))
                dumped.Set();

            // Like an output pipe that nobody reads. The dump must not depend on the log.
            if (type == LogType.Error)
                BlockFrames(dumped);
        };
        world.Add(new SceneObject { Components = [new EngineMainThreadLockDetector(ThresholdSeconds, doNotWarnInterval: 600)] });
        world.Step(0);

        world.Post(() => BlockFrames(dumped));
        world.Step(0);

        var resumed = world.Clock.RealTime;
        shell.RunUntil(() => world.Clock.RealTime > resumed + 1).ShouldBeTrue("The process must live on");
        lines.Count(static line => line.Contains("Engine Lifecycle not serviced for")).ShouldBe(1);
        return Directory.GetFiles(Path.Combine(dataFolder, "dumps")).ShouldHaveSingleItem();
    }

    /// <summary>Never wakes up while the dump is read, because that can lack the stack of a thread that does.</summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    private static void BlockFrames(ManualResetEventSlim dumped) => dumped.Wait(TimeSpan.FromSeconds(TimeoutSeconds));
}
