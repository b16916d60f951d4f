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

    private DesktopPlatform? platform;
    private Speaker? speaker;
    private World? world;
    private Screen screen = new();

    public Window(string title, int width = 1280, int height = 720)
    {
        var complaints = RaylibLog.Collect(() =>
        {
            Raylib.SetConfigFlags(ConfigFlags.ResizableWindow | ConfigFlags.HighDpiWindow);
            Raylib.InitWindow(width, height, title);
        });
        if (!Raylib.IsWindowReady())
            throw new WindowException($"No window can open here: {string.Join("; ", complaints.DefaultIfEmpty("the system gave no reason"))}");
        Raylib.SetExitKey(KeyboardKey.Null); // the game decides what the escape key does
        Renderer = new Renderer { WindowSize = Size, PictureSize = Size };
    }

    public Renderer Renderer { get; }

    /// <summary>In pixels, which on fine displays are more than the system's units.</summary>
    public Vector2 Size => new(Raylib.GetRenderWidth(), Raylib.GetRenderHeight());

    /// <summary>Shows a world from its next step on. Closing the window asks the world's application to quit.</summary>
    public void Show(World shown)
    {
        if (world is not null) throw new InvalidOperationException("The window shows a world already");
        world = shown;
        using var current = world.Enter();
        platform = new DesktopPlatform(world);
        world.Set<Platform>(platform);
        screen = world.Get<Screen>();
        screen.Renderer = Renderer;
        speaker = new Speaker(world.Get<Mixer>());
        FitScreen();
        world.During(FramePhase.Input, Update);
    }

    public void Dispose()
    {
        speaker?.Dispose();
        Renderer.Dispose();
        Raylib.CloseWindow();
    }

    private void Update()
    {
        Raylib.PollInputEvents();
        if (Raylib.WindowShouldClose()) world!.Application.Quit();
        if (screen.IsFullScreen != Raylib.IsWindowState(ConfigFlags.BorderlessWindowMode)) Raylib.ToggleBorderlessWindowed();
        FitScreen();
        platform!.Update();
    }

    private void FitScreen()
    {
        var size = Size;
        var picture = new Vector2(MathF.Truncate(size.X * screen.Scale), MathF.Truncate(size.Y * screen.Scale));
        if (size.X < 1 || size.Y < 1 || (size == screen.NativeSize && picture == screen.Size && size == Renderer.WindowSize)) return;
        (Renderer.WindowSize, Renderer.PictureSize) = (size, picture);
        (screen.NativeSize, screen.Size) = (size, picture);
        Renderer.Refresh();

        var display = Raylib.GetCurrentMonitor();
        if (Raylib.GetMonitorRefreshRate(display) is > 0 and var rate) screen.RefreshRate = rate;
        if (Raylib.GetMonitorPhysicalWidth(display) is > 0 and var millimetres)
            screen.DotsPerInch = Raylib.GetMonitorWidth(display) * Raylib.GetWindowScaleDPI().X * MillimetresInAnInch / millimetres * screen.Scale;
    }
}
