using System.Numerics;

namespace Engine.UI;

/// <summary>Runs a world's layout and drawing late in each frame. In a world without a renderer, only the layout runs.</summary>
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
            stage.Initialise(world);
        return stage;
    }

    /// <summary>Raised before each layout: once a frame, after the animations, and at every call of <see cref="Arrange"/>.</summary>
    public event Action? Updating;

    /// <summary>The draw list of the last frame.</summary>
    public DrawList DrawList => painter.List;

    internal LayoutQueue Layout { get; } = new();

    /// <summary>Changes before each layout and each drawing. Values that are cached only until the next one are stored with it.</summary>
    internal long CacheVersion { get; private set; }

    private void Initialise(World itsWorld)
    {
        world = itsWorld;
        world.HierarchyChanged += changed =>
        {
            MarkOrder();
            MarkLayout(changed);
        };
        world.ActivityChanged += changed =>
        {
            // An object that was in the last rebuild kept its place while it was inactive.
            if (changed.IsActiveInScene && !order.Includes(changed))
                MarkOrder();
            MarkLayout(changed);
        };
        world.Get<Pointers>().Initialise(world, this);
        world.During(FramePhase.Layout, Arrange);
        world.During(FramePhase.Draw, Draw);

        void MarkLayout(SceneObject changed)
        {
            Layout.Mark(changed);
            if (changed.Parent is { } parent)
                Layout.Mark(parent);
        }
    }

    /// <summary>Runs all pending layouts now, for code that cannot wait for the end of the frame.</summary>
    public void Arrange()
    {
        CacheVersion++;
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

    /// <summary>Adds all graphics that the pointer would hit at a screen pixel to <paramref name="into"/>, from front to back.</summary>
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
                if (steps[j].Mask != MaskUse.Inside || steps[j].Drawable is not Graphic graphic)
                    continue;
                var isSeen = pass.Camera is null || (pass.Camera.Layers >> graphic.Object.Layer & 1) != 0;
                if (!isSeen || !graphic.IsHit(pixel, pass.Camera))
                    continue;
                into.Add(new Hit(graphic.Object, pass.Camera));
                if (firstOnly)
                    return;
            }
        }
    }

    /// <summary>Brings the draw list up to date.</summary>
    internal void Paint()
    {
        CacheVersion++;
        order.Refresh(world);
        painter.Paint(order.Passes, world.Get<Screen>().Size);
    }

    internal void MarkOrder() => order.MarkStale();

    internal void Add(Camera camera) => order.Add(camera);

    internal void Remove(Camera camera) => order.Remove(camera);
}
