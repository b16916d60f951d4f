using System.Diagnostics;
using System.Numerics;
using Desktop;

/// <summary>
/// What the window costs, on a virtual screen drawn by the processor: the speed of a full picture without any frame
/// limit, the time from the start of a program to its first picture, and the load of a menu that stands still.
/// </summary>
internal static class WindowBenchmark
{
    private const int Elements = 3000, Changing = 300;
    private const double SecondsOfFrames = 5, SecondsOfIdling = 5;

    /// <summary>Tells a second process of this program to show the still menu and to say when it is seen.</summary>
    private const string MenuProcess = "BENCH_WINDOW_MENU";

    public static void Run()
    {
        if (Environment.GetEnvironmentVariable(MenuProcess) is not null)
        {
            ShowMenu();
            return;
        }

        VirtualScreen.Start();
        Console.WriteLine($"frames_per_second: {FramesPerSecond():F0}");

        VirtualScreen.Start(); // the first one ended with its window
        var clock = new Clock(runsByItself: true);
        var start = new ProcessStartInfo(Environment.ProcessPath!) { RedirectStandardOutput = true, Environment = { [MenuProcess] = "1" } };
        foreach (var argument in Environment.GetCommandLineArgs()) start.ArgumentList.Add(argument);
        using var menu = Process.Start(start)!;
        menu.StandardOutput.ReadLine();
        Console.WriteLine($"first_picture_ms: {clock.RealTime * 1000:F0}");
        Console.WriteLine($"idle_core_share: {menu.StandardOutput.ReadLine()}");
        menu.WaitForExit();
    }

    private static double FramesPerSecond()
    {
        using var window = new Window("Measurement");
        using var world = new World(new Clock(runsByItself: true), randomSeed: 1);
        window.Show(world);
        var images = new Image[Elements];
        var stones = Picture(256, 256);
        for (var i = 0; i < Elements; i++)
            images[i] = new Image(new Sprite(stones, new Rect(i % 8 * 32, i / 8 % 8 * 32, 32, 32)));
        world.Add(new SceneObject("Page")
        {
            Components = [new Canvas()],
            Children =
            [
                new("Picture") { Rect = Rects.Stretch(), Components = [new RawImage(Picture(1280, 720))] },
                .. images.Select(image => new SceneObject("Stone") { Rect = Rects.Center(24, 24), Components = [image] }),
            ],
        });

        var clock = world.Clock;
        Frames(0.5); // what is compiled and loaded first is no part of the speed
        var begin = clock.RealTime;
        return Frames(SecondsOfFrames) / (clock.RealTime - begin);

        int Frames(double seconds)
        {
            var end = clock.RealTime + seconds;
            var count = 0;
            for (; clock.RealTime < end; count++)
            {
                for (var i = 0; i < Changing; i++)
                {
                    var image = images[world.Random.Next(Elements)];
                    image.Rect.AnchoredPosition = new Vector2(world.Random.Next(-620, 620), world.Random.Next(-340, 340));
                    image.Color = new Color(1, 1, world.Random.NextSingle());
                }
                world.Step(1 / 60.0);
            }
            return count;
        }
    }

    private static void ShowMenu()
    {
        using var window = new Window("Measurement");
        using var world = new World(new Clock(runsByItself: true));
        window.Show(world);
        world.Add(new SceneObject("Menu")
        {
            Components = [new Canvas()],
            Children = [new("Picture") { Rect = Rects.Stretch(), Components = [new RawImage(Picture(1280, 720))] }],
        });
        world.Step(0);
        Console.WriteLine("seen");

        using var process = Process.GetCurrentProcess();
        var (begin, used) = (0.0, TimeSpan.Zero);
        var isSettled = false;
        world.During(FramePhase.Input, () =>
        {
            var now = world.Clock.RealTime;
            if (!isSettled && now > 1)
            {
                isSettled = true;
                (begin, used) = (now, process.TotalProcessorTime);
            }
            if (!isSettled || now < begin + SecondsOfIdling) return;
            process.Refresh();
            Console.WriteLine($"{(process.TotalProcessorTime - used).TotalSeconds / (now - begin):F3}");
            world.Application.Quit();
        });
        MainLoop.Run(world);
    }

    private static PixelTexture Picture(int width, int height)
    {
        var picture = new PixelTexture(width, height);
        for (var i = 0; i < picture.Pixels.Length; i++)
            picture.Pixels[i] = new Color32((byte)(i % width * 255 / width), (byte)(i / width * 255 / height), 90);
        return picture;
    }
}
