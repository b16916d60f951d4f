/// <summary>
/// A mouse that a script moves. It only presses what the pointer can really hit, so a covered or hidden control makes it fail.
/// Each gesture is a routine that takes some frames.
/// </summary>
public sealed class ScriptedMouse(World world)
{
    private const int DragFrames = 4;

    /// <summary>
    /// Where to try an object, as shares of its size: the middle first, then the strips that overlapping cards leave free.
    /// </summary>
    private static readonly Vector2[] Samples =
    [
        new(0.5f, 0.5f),
        new(0.25f, 0.7f),
        new(0.08f, 0.7f),
        new(0.75f, 0.7f),
        new(0.92f, 0.7f),
        new(0.5f, 0.9f),
    ];

    private Input Input => world.Get<Input>();

    public static Vector2 PixelOf(RectPlacement rect) => UIRoot.Instance.WorldToScreen(rect.Center);

    /// <summary>Returns the buttons and toggles below an object that accept input, in the order of the tree.</summary>
    public static List<Control> FindControls(SceneObject root) =>
        !root.IsActive ? []
        : root.Get<Control>() is { } control ? (control.AcceptsInput ? [control] : [])
        : [.. root.Children.SelectMany(FindControls)];

    /// <summary>Returns a pixel of the screen at which the pointer hits the object, or null when it is covered or out of sight.</summary>
    public Vector2? FindPixel(SceneObject target)
    {
        var screen = new Rect(Vector2.Zero, world.Get<Screen>().Size);
        var local = target.Rect.Local;
        List<Hit> hits = [];
        foreach (var sample in Samples)
        {
            var point = new Vector2(local.XMin, local.YMin) + sample * target.Rect.Size;
            var pixel = UIRoot.Instance.WorldToScreen(target.Rect.PointToWorld(new Vector3(point, 0)));
            hits.Clear();
            world.Get<Pointers>().Cast(pixel, hits);
            if (screen.Contains(pixel) && hits is [{ Object: { } top }, ..] && top.IsChildOf(target))
                return pixel;
        }
        return null;
    }

    /// <summary>Press and release fall into one frame, so that it is a tap however long frames are.</summary>
    public IEnumerator<Wait?> Click(Vector2 pixel)
    {
        Input.MovePointer(pixel);
        Input.PressPointer(pixel);
        Input.ReleasePointer(pixel);
        yield return null;
    }

    public IEnumerator<Wait?> Drag(Vector2 from, Vector2 to)
    {
        Input.MovePointer(from);
        Input.PressPointer(from);
        for (var frame = 1; frame <= DragFrames; frame++)
        {
            Input.MovePointer(Vector2.Lerp(from, to, (float)frame / DragFrames));
            yield return null;
        }
        Input.ReleasePointer(to);
        yield return null;
    }

    /// <summary>Turns the wheel over a row by one notch, towards a card of it that is out of sight.</summary>
    public IEnumerator<Wait?> ScrollTowards(RectPlacement row, RectPlacement card)
    {
        Input.MovePointer(PixelOf(row));
        Input.Scroll(new Vector2(0, card.Center.X < row.Center.X ? 1 : -1));
        yield return Wait.Seconds(0.25f);
    }
}
