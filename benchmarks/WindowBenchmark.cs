/*
 * Opens real windows on a virtual screen and prints how fast they draw and how much processor time
 * a still one takes. Run plays two parts: the parent measures full-speed frames in its own
 * process, then starts the same program again with an environment variable set. The child goes
 * straight to PlayGame, and the two talk through the child's standard output: one line when the
 * first frame is done, then its load figure before it quits.
 */
using System.Diagnostics;
using System.Numerics;
using Desktop;

/// <summary>
/// Measures the window under software rendering: the frame rate of a full screen without a limit, the time to the first
/// frame, and the load of a static screen.
/// </summary>
internal static class WindowBenchmark
{
    private const int Elements = 3000;
    private const int Changing = 300;
    private const double SecondsToSettle = 2;
    private const double SecondsOfIdling = 5;

    /// <summary>
    /// The environment variable that makes a child process run the game and report its first frame and its load.
    /// </summary>
    private const string IsGame = "BENCH_WINDOW_GAME";

    public static void Run()
    {
        // Must come first, or the child would measure and start a further child in turn.
        if (Environment.GetEnvironmentVariable(IsGame) is not null)
        {
            PlayGame();
            return;
        }

        VirtualScreen.Start();
        MeasureFrames();

        VirtualScreen.Start(); // the first one ended with its window
        var start = new ProcessStartInfo(Environment.ProcessPath!) { RedirectStandardOutput = true, Environment = { [IsGame] = "1" } };
        // Under the dotnet host the process path is the host itself, and the first of these
        // arguments names the assembly to load, so it is passed on with the rest.
        foreach (var argument in Environment.GetCommandLineArgs())
            start.ArgumentList.Add(argument);
        var begin = Stopwatch.GetTimestamp();
        using var game = Process.Start(start)!;
        // Blocks until the child has written its first line, which it does after its first step.
        game.StandardOutput.ReadLine();
        Figures.Print("first_picture_ms", Stopwatch.GetElapsedTime(begin).TotalMilliseconds);
        // Returns once the child has closed its output, so this also waits for the idle
        // measurement.
        Console.WriteLine(game.StandardOutput.ReadToEnd().Trim());
    }

    private static void MeasureFrames()
    {
        using var window = new Window("Measurement");
        using var world = new World(new Clock(runsByItself: true), randomSeed: 1);
        using var current = world.Enter();
        window.Show(world);
        var sprites = world.Get<UISprites>();
        string[] stones = ["stone-storm-turns-0", "stone-tech-stays-1", "gem-fire", "heart"];
        // Hands out the sprites in blocks and not in turn: images 0 to 749 show the first, 750 to
        // 1499 the second.
        var images = Enumerable.Range(0, Elements).Select(i => new Image(sprites[stones[i * stones.Length / Elements]])).ToArray();
        world.Add(
            new SceneObject("Page")
            {
                Components = [new Canvas()],
                Children =
                [
                    new("Table") { Components = [new Image(sprites["table"])] },
                    .. images.Select(image => new SceneObject("Stone")
                    {
                        Rect = Rects.Center(24, 24, world.Random.Next(-620, 620), world.Random.Next(-340, 340)),
                        Components = [image],
                    }),
                ],
            }
        );

        var (microseconds, _) = Figures.Measure(
            () =>
            {
                for (var i = 0; i < Changing; i++)
                {
                    // The same image may be drawn twice, so up to 300 different ones change in a
                    // frame.
                    var image = images[world.Random.Next(Elements)];
                    image.Rect.AnchoredPosition = new Vector2(world.Random.Next(-620, 620), world.Random.Next(-340, 340));
                    image.Color = new Color(1, 1, world.Random.NextSingle());
                }
                world.Step(1 / 60.0);
            },
            seconds: 6
        );
        // Microseconds per frame become frames per second: 20,000 would print 50.
        Figures.Print("frames_per_second", 1e6 / microseconds);
    }

    private static void PlayGame()
    {
        using var world = new World(new Clock(runsByItself: true));
        using var current = world.Enter();
        // The menu is built on another thread while this one opens the window. Building reads the
        // current world, so the world has to be entered before the task starts.
        var menu = Task.Run(StillMenu.Build);
        using var window = new Window("Duskmire");
        world.Add(menu.Result);
        window.Show(world);
        world.Step(0);
        Console.WriteLine("seen");

        using var process = Process.GetCurrentProcess();
        var begin = 0.0;
        var used = TimeSpan.Zero;
        world.During(
            FramePhase.Input,
            () =>
            {
                var now = world.Clock.RealTime;
                // Zero means that the measurement has not begun. The first frame after the
                // settling time sets the start and the processor time used so far.
                if (begin == 0 && now > SecondsToSettle)
                {
                    begin = now;
                    used = process.TotalProcessorTime;
                }
                if (begin == 0 || now < begin + SecondsOfIdling)
                    return;
                process.Refresh();
                // Divides by the time that really passed, as the frame that ends the measurement
                // comes a little after the five seconds: 0.5 seconds of work in 5.02 give about
                // 0.1.
                Figures.Print("idle_core_share", (process.TotalProcessorTime - used).TotalSeconds / (now - begin));
                world.Application.Quit();
            }
        );
        window.Run(world);
    }
}
