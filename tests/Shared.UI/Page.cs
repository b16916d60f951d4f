/*
 * Drives UI elements through a world whose clock moves only when a caller steps it. The
 * constructor enters the world's scope, and Dispose leaves it. Pointer and key helpers queue input
 * and then step, so the elements have handled it when the call returns. Logged problems gather in
 * Errors and fail the test on disposal.
 */
using System.Numerics;
using Engine.UI;

/// <summary>A world with a screen of 400 by 300 pixels and one canvas, stepped by hand.</summary>
public sealed class Page : IDisposable
{
    private readonly World.Scope scope;

    public Page(params SceneObject[] elements)
    {
        World = new World(randomSeed: 1);
        scope = World.Enter();
        // Subscribed before the elements are added, so that warnings and errors from their start
        // count too.
        World.Log.Written += (type, text, _) =>
        {
            if (type != LogType.Log)
                Errors.Add(text);
        };
        World.Get<Screen>().Size = new Vector2(400, 300);
        World.Get<Screen>().Renderer = Renderer;
        Root = World.Add(new SceneObject("Page") { Components = [Canvas], Children = elements });
    }

    public World World { get; }

    public Canvas Canvas { get; } = new();

    public SceneObject Root { get; }

    public RecordingRenderer Renderer { get; } = new();

    public List<string> Errors { get; } = [];

    public Input Input => World.Get<Input>();

    public void Step(double seconds = 0.02) => World.Step(seconds);

    /// <summary>The middle of an element in pixels.</summary>
    public static Vector2 At(SceneObject it) => new(it.Rect.Center.X, it.Rect.Center.Y);

    public void Press(Vector2 at)
    {
        Input.PressPointer(at);
        Step();
    }

    public void Release(Vector2 at)
    {
        Input.ReleasePointer(at);
        Step();
    }

    public void Click(SceneObject it)
    {
        Press(At(it));
        // The position is read again, because the step after the press may have moved the element.
        Release(At(it));
    }

    /// <summary>Presses, moves there in some steps, and lets go unless told to hold on.</summary>
    public void Drag(Vector2 from, Vector2 to, int steps = 4, bool letGo = true)
    {
        Press(from);
        for (var i = 1; i <= steps; i++)
        {
            // The cast avoids integer division: with 4 steps the pointer stops at 25, 50, 75 and
            // 100% of the way.
            Input.MovePointer(Vector2.Lerp(from, to, (float)i / steps));
            Step();
        }
        if (letGo)
            Release(to);
    }

    public void Type(string text, params Key[] then)
    {
        Input.Type(text);
        foreach (var key in then)
            Input.PressKey(key);
        Step();
        // Released after the step, so the keys are still down in the frame that handles them.
        foreach (var key in then)
            Input.ReleaseKey(key);
    }

    /// <summary>For a look at the page while a test is written.</summary>
    public void SavePng(string path)
    {
        using var picture = new SoftwareRenderer();
        World.Get<Screen>().Renderer = picture;
        // Draws a frame into the picture without letting time pass.
        Step(0);
        picture.SavePng(path);
        World.Get<Screen>().Renderer = Renderer;
    }

    public void Dispose()
    {
        World.Dispose();
        scope.Dispose();
        // Comes last, so that a failure here leaves nothing undisposed and messages logged during
        // disposal count.
        Errors.ShouldBeEmpty();
    }
}
