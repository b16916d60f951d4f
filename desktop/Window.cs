using System.Numerics;
using Raylib_cs;

namespace Desktop;

/// <summary>
/// The game's window: it shows a world, plays its sound and hands it what the player does. A process has one at a time,
/// and all calls come from the thread that opened it.
/// </summary>
public sealed class Window : IDisposable
{
    private const float MillimetresInAnInch = 25.4f;

    /// <summary>Raylib forgets a click that begins and ends between two looks, so it looks more often than it draws.</summary>
    private const double SecondsBetweenLooks = 0.008;

    private readonly Speaker speaker = new();
    private DesktopPlatform? platform;
    private PlayerInput? input;
    private World? world;
    private Screen screen = new();

    /// <param name="hasSmoothEdges">Unless told, only where a graphics card draws: they would take a third of a processor's speed.</param>
    public Window(string title, int width = 1280, int height = 720, bool? hasSmoothEdges = null)
    {
        if (OperatingSystem.IsLinux() && Environment.GetEnvironmentVariable("DISPLAY") is null or "")
            throw new WindowException(
                "There is no display here, so no window can open. Start the game on a desktop, or with xvfb-run for a screen that nobody sees."
            );
        var complaints = RaylibLog.Collect(() =>
        {
            Raylib.SetConfigFlags(
                ConfigFlags.ResizableWindow | ConfigFlags.HighDpiWindow | (hasSmoothEdges ?? HasGraphicsCard ? ConfigFlags.Msaa4xHint : 0)
            );
            Raylib.InitWindow(width, height, title);
        });
        if (!Raylib.IsWindowReady())
            throw new WindowException(
                $"No window can open here: {string.Join("; ", complaints.DefaultIfEmpty("the system gave no reason"))}"
            );
        Raylib.SetExitKey(KeyboardKey.Null); // the game decides what the escape key does
        Renderer = new Renderer { WindowSize = Size, PictureSize = Size };
    }

    public Renderer Renderer { get; }

    private static bool HasGraphicsCard =>
        !OperatingSystem.IsLinux()
        || (Directory.Exists("/dev/dri") && Environment.GetEnvironmentVariable("LIBGL_ALWAYS_SOFTWARE") is null or "" or "0");

    /// <summary>In pixels, which on fine displays are more than the system's units.</summary>
    public Vector2 Size => new(Raylib.GetRenderWidth(), Raylib.GetRenderHeight());

    /// <summary>Shows a world from its next step on, in place of the one before. Closing the window asks its application to quit.</summary>
    public void Show(World shown)
    {
        if (ReferenceEquals(world, shown))
            return;
        world = shown;
        using var current = shown.Enter();
        platform = new DesktopPlatform(shown);
        shown.Set<Platform>(platform);
        input = new PlayerInput(shown.Get<Input>());
        speaker.Play(shown.Get<Mixer>());
        screen = shown.Get<Screen>();
        screen.Renderer = Renderer;
        FitScreen();
        shown.During(
            FramePhase.Input,
            () =>
            {
                if (ReferenceEquals(world, shown))
                    Update();
            }
        );
        Stage.Of(shown); // takes the input and clears the picture, also in a world without any canvas yet
    }

    /// <summary>Runs a world in this window until its application ends.</summary>
    public void Run(World shown)
    {
        Show(shown);
        MainLoop.Run(
            shown,
            seconds =>
            {
                var end = shown.Clock.RealTime + seconds;
                for (var left = seconds; left > 0; left = end - shown.Clock.RealTime)
                {
                    MainLoop.Sleep(Math.Min(left, SecondsBetweenLooks));
                    Listen();
                }
            }
        );
    }

    public void Dispose()
    {
        speaker.Dispose();
        Renderer.Dispose();
        Raylib.CloseWindow();
    }

    private void Update()
    {
        Listen();
        if (Raylib.WindowShouldClose())
            world!.Application.Quit();
        if (world!.Get<Input>().IsPressed(Key.F11))
            screen.IsFullScreen = !screen.IsFullScreen;
        if (screen.IsFullScreen != Raylib.IsWindowState(ConfigFlags.BorderlessWindowMode))
            Raylib.ToggleBorderlessWindowed();
        FitScreen();
        platform!.Update();
    }

    private void Listen()
    {
        Raylib.PollInputEvents();
        input!.Report(screen.Size / new Vector2(Raylib.GetScreenWidth(), Raylib.GetScreenHeight()), screen.Size.Y);
    }

    private void FitScreen()
    {
        var size = Size;
        var picture = new Vector2(MathF.Truncate(size.X * screen.Scale), MathF.Truncate(size.Y * screen.Scale));
        if (size.X < 1 || size.Y < 1 || (size == screen.NativeSize && picture == screen.Size && size == Renderer.WindowSize))
            return;
        Renderer.WindowSize = size;
        Renderer.PictureSize = picture;
        screen.NativeSize = size;
        screen.Size = picture;
        Renderer.Refresh();

        var display = Raylib.GetCurrentMonitor();
        if (Raylib.GetMonitorRefreshRate(display) is > 0 and var rate)
            screen.RefreshRate = rate;
        if (Raylib.GetMonitorPhysicalWidth(display) is > 0 and var millimetres)
            screen.DotsPerInch =
                Raylib.GetMonitorWidth(display) * Raylib.GetWindowScaleDPI().X * MillimetresInAnInch / millimetres * screen.Scale;
    }
}
