/*
 * Gives UI tests a canvas on a Page, with pointer and key input aimed at elements instead of
 * pixels. Add, Hover and Type step a frame so that their effect can be read at once, while Click
 * only presses and releases at the element's centre.
 */
using System.Numerics;

/// <summary>A <see cref="Page"/> of 1280×720 pixels with a canvas of the game's root.</summary>
public sealed class RootPage : IDisposable
{
    public RootPage()
    {
        Page.World.Get<Screen>().Size = new Vector2(UIRoot.Width, UIRoot.Height);
        Canvas = Page.World.Add(UIRoot.Canvas("Screen", UILayers.Screen));
    }

    public Page Page { get; } = new();

    public SceneObject Canvas { get; }

    /// <summary>Returns the centre of an element in pixels.</summary>
    public static Vector2 At(SceneObject element) => UIRoot.Instance.WorldToScreen(element.Rect.Center);

    public SceneObject Add(SceneObject element)
    {
        Canvas.Add(element);
        Page.Step();
        return element;
    }

    public void Wait(double seconds)
    {
        // Rounds up at 0.02 s a step: 0.05 s becomes 3 steps, and 0 becomes none.
        for (var frames = Math.Ceiling(seconds / 0.02); frames > 0; frames--)
            Page.Step();
    }

    public void Hover(SceneObject element)
    {
        Page.Input.MovePointer(At(element));
        Page.Step();
    }

    public void Click(SceneObject element)
    {
        Page.Press(At(element));
        Page.Release(At(element));
    }

    public void Type(Key key)
    {
        Page.Type("", key);
        Page.Step();
    }

    public void Dispose() => Page.Dispose();
}
