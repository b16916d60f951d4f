using System.Numerics;
using Raylib_cs;

namespace Desktop;

/// <summary>
/// The game's window: it shows a world and hands it what the player does. A process has one at a time, and all calls
/// come from the thread that opened it.
/// </summary>
public sealed class Window : IDisposable
{
    public Window(string title, int width = 1280, int height = 720, bool isVisible = true)
    {
        var complaints = RaylibLog.Collect(() =>
        {
            Raylib.SetConfigFlags(ConfigFlags.ResizableWindow | ConfigFlags.HighDpiWindow | (isVisible ? 0 : ConfigFlags.HiddenWindow));
            Raylib.InitWindow(width, height, title);
        });
        if (!Raylib.IsWindowReady())
            throw new WindowException($"No window can open here: {string.Join("; ", complaints.DefaultIfEmpty("the system gave no reason"))}");
        Raylib.SetExitKey(KeyboardKey.Null); // the game decides what the escape key does
        Renderer = new Renderer { WindowSize = Size };
    }

    public Renderer Renderer { get; }

    public bool IsClosed => Raylib.WindowShouldClose();

    /// <summary>In pixels, which on fine displays are more than the system's units.</summary>
    public Vector2 Size => new(Raylib.GetRenderWidth(), Raylib.GetRenderHeight());

    /// <summary>Shows a world from its next step on.</summary>
    public void Show(World world)
    {
        var screen = world.Get<Screen>();
        screen.Renderer = Renderer;
        screen.Size = Size;
        Renderer.WindowSize = Size;
    }

    public void Dispose()
    {
        Renderer.Dispose();
        Raylib.CloseWindow();
    }
}
