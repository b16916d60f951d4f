using System.Numerics;

namespace Engine.UI;

/// <summary>
/// All that a world shows. Late in each frame it arranges what changed its size, then builds what changed its looks,
/// then has the cameras draw. Where nobody looks at the world, only the arranging is done.
/// </summary>
public sealed class Stage
{
    private readonly DrawingOrder order;
    private readonly Painter painter = new();
    private World world = null!;

    public Stage() => order = new DrawingOrder(Layout);

    public static Stage Of(World world)
    {
        var stage = world.Get<Stage>();
        if (stage.world is null)
            stage.Join(world);
        return stage;
    }

    /// <summary>Before the arranging and drawing of each frame, once all animations have been applied.</summary>
    public event Action? Updating;

    /// <summary>The camera that shows the world on the screen: the one whose object is tagged so, or else the first.</summary>
    public Camera? MainCamera
    {
        get
        {
            order.Refresh(world);
            Camera? first = null;
            foreach (var pass in order.Passes)
            {
                if (pass.Camera is not { Target: null } camera)
                    continue;
                if (camera.Object.Tag == "MainCamera")
                    return camera;
                first ??= camera;
            }
            return first;
        }
    }

    /// <summary>What was drawn last.</summary>
    public DrawList DrawList => painter.List;

    internal LayoutQueue Layout { get; } = new();

    /// <summary>Counts the pictures; what is computed once for each carries its number.</summary>
    internal long Picture { get; private set; }

    private void Join(World joined)
    {
        world = joined;
        world.HierarchyHasChanged += changed =>
        {
            MarkOrder();
            Layout.Mark(changed);
            if (changed.Parent is { } parent)
                Layout.Mark(parent);
        };
        world.ActivityHasChanged += changed =>
        {
            // What was there at the last gathering kept its place while it was away.
            if (changed.IsActiveInScene && !order.Knows(changed))
                MarkOrder();
            Layout.Mark(changed);
            if (changed.Parent is { } parent)
                Layout.Mark(parent);
        };
        world.Get<Pointers>().Join(world, this);
        world.During(FramePhase.Layout, Arrange);
        world.During(FramePhase.Draw, Draw);
    }

    /// <summary>Has all rectangles take their places now, for code that cannot wait for the end of the frame.</summary>
    public void Arrange()
    {
        Picture++;
        Updating?.Invoke();
        order.Refresh(world);
        foreach (var pass in order.Passes)
            pass.Camera?.Fit();
        foreach (var canvas in order.Canvases)
            canvas.FitScreen();
        Layout.Run();
    }

    private void Draw()
    {
        if (world.Get<Screen>().Renderer is not { } renderer)
            return;
        Paint();
        var list = painter.List;
        renderer.Begin(list);
        for (var i = 0; i < list.Passes.Length; i++)
        {
            renderer.Draw(list, list.Passes[i]);
            list.Passes[i].Camera?.RaiseDrawn(renderer);
        }
        renderer.End(list);
    }

    /// <summary>All graphics under a point of the screen that receive the pointer, from front to back.</summary>
    internal void Cast(Vector2 pixel, List<Hit> into, bool firstOnly = false)
    {
        order.Refresh(world);
        for (var i = order.Passes.Count - 1; i >= 0; i--)
        {
            var pass = order.Passes[i];
            if (pass.Camera is { Target: not null })
                continue;
            var steps = pass.Steps.Items;
            for (var j = steps.Length - 1; j >= 0; j--)
            {
                if (steps[j].Mask != MaskUse.Inside || steps[j].Drawable is not Graphic graphic || !graphic.IsHit(pixel, pass.Camera))
                    continue;
                graphic.Object.Rect.TryGetPlace(pixel, pass.Camera, out var place);
                into.Add(new Hit(graphic.Object, graphic, pass.Camera, place));
                if (firstOnly)
                    return;
            }
        }
    }

    /// <summary>Brings the draw list up to date.</summary>
    internal void Paint()
    {
        Picture++;
        order.Refresh(world);
        painter.Paint(order.Passes, world.Get<Screen>().Size);
    }

    internal void MarkOrder() => order.MarkStale();

    internal void Add(Camera camera) => order.Add(camera);

    internal void Remove(Camera camera) => order.Remove(camera);
}
