using System.Numerics;

namespace Engine.UI;

public enum CanvasMode
{
    /// <summary>Over everything, one unit to the pixel.</summary>
    Overlay,

    /// <summary>Fills the view of its camera.</summary>
    Camera,

    /// <summary>A sign in the world, as large as its rectangle says.</summary>
    World,
}

/// <summary>
/// Draws all graphics below it. The topmost canvas of a tree takes its rectangle from the screen; one inside another
/// only gives what is below it a place of its own in the drawing order, if it asks for one.
/// </summary>
public sealed class Canvas : Component, ISurroundings
{
    public CanvasMode Mode { get; set; }

    /// <summary>Whose view a canvas of that mode fills, and who draws it.</summary>
    public Camera? Camera
    {
        get;
        set
        {
            field = value;
            MarkOrder();
        }
    }

    /// <summary>How far before its camera the canvas stands.</summary>
    public float PlaneDistance { get; set; } = 100;

    /// <summary>The size that the layout was drawn for. The canvas scales with the screen; absent keeps one unit to the pixel.</summary>
    public Vector2? ReferenceSize { get; set; }

    /// <summary>Which side of the reference size holds on a screen of another shape: 0 its width, 1 its height, or between.</summary>
    public float MatchHeight { get; set; } = 0.5f;

    /// <summary>Scales so that all of <see cref="ReferenceSize"/> is in view. <see cref="MatchHeight"/> is then ignored.</summary>
    public bool ShowsWholeReference { get; set; }

    /// <summary>For a canvas inside another: stands by its own order, and outside the masks around it.</summary>
    public bool HasOwnOrder
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            MarkOrder();
        }
    }

    public int Order
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            MarkOrder();
        }
    }

    /// <summary>The name of a sorting layer; layers come before orders.</summary>
    public string SortingLayer
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            MarkOrder();
        }
    } = SortingLayers.Default;

    /// <summary>Enlarges the whole canvas, on top of what follows from the reference size.</summary>
    public float Scale { get; set; } = 1;

    /// <summary>
    /// Texts stand on whole pixels from the first picture on. Elsewhere they do once they rest, since they would move in
    /// jerks; what is drawn only once needs it at once.
    /// </summary>
    public bool IsDrawnOnce { get; set; }

    /// <summary>Pixels for one unit of the layout.</summary>
    public float ScaleFactor { get; private set; } = 1;

    /// <summary>Pixels for one unit of the world, where this topmost canvas stands.</summary>
    internal float PixelsPerWorldUnit
    {
        get
        {
            if (Mode == CanvasMode.Overlay)
                return 1;
            if (Camera == null)
                return Mode == CanvasMode.Camera ? 1 : 1 / Math.Max(Placement.LocalScale.Y, 1e-6f);
            var distance = Vector3.Dot(Placement.Position - Camera.Placement.Position, Camera.Placement.DirectionToWorld(Vector3.UnitZ));
            return Camera.TargetSize.Y / Math.Max(Camera.HeightAt(distance), 1e-6f);
        }
    }

    internal Vector3 LowerLeft => this.Rect.PointToWorld(new Vector3(this.Rect.Local.Position, 0));

    public bool IsRoot => HasObject && Object.Parent?.GetInParents<Canvas>(includeInactive: true) == null;

    /// <summary>The topmost canvas of this tree.</summary>
    public Canvas Root
    {
        get
        {
            var root = this;
            while (root.Object.Parent?.GetInParents<Canvas>(includeInactive: true) is { } above)
                root = above;
            return root;
        }
    }

    private Canvas? outer;

    /// <summary>Neither this one nor any around it is switched off.</summary>
    internal bool IsShown => IsEnabled && outer is not { IsShown: false };

    void ISurroundings.Apply(ref Surroundings around)
    {
        outer = around.Canvas;
        var isRoot = outer is null;
        if (isRoot || HasOwnOrder)
        {
            around = around with { Ordering = this, Mask = null, Shapes = 0 };
            if (isRoot)
                around.Root = this;
        }
        around.Canvas = this;
    }

    protected override void OnCreated()
    {
        Stage.Of(World);
        FitScreen();
    }

    /// <summary>Takes place and size from the screen or the camera.</summary>
    internal void FitScreen()
    {
        if (Mode == CanvasMode.World || !IsRoot)
            return;
        // The camera may come into the world after its canvas; until then the canvas covers the screen.
        var camera = Mode == CanvasMode.Camera && Camera is { IsInWorld: true } ? Camera : null;
        var pixels = camera != null ? camera.TargetSize : World.Get<Screen>().Size;
        ScaleFactor = Scale * ReferenceScale(pixels);

        var rect = this.Rect;
        rect.AnchorMin = Vector2.Zero;
        rect.AnchorMax = Vector2.Zero;
        rect.Pivot = new Vector2(0.5f);
        rect.SizeDelta = pixels / ScaleFactor;
        if (camera != null)
        {
            var distance = camera.CanvasDistance(PlaneDistance);
            rect.Rotation = camera.Placement.Rotation;
            rect.Position = camera.Placement.Position + camera.Placement.DirectionToWorld(new Vector3(0, 0, distance));
            rect.LocalScale = new Vector3(ScaleFactor * camera.HeightAt(distance) / pixels.Y);
        }
        else
        {
            rect.Position = new Vector3(pixels / 2, 0);
            rect.LocalScale = new Vector3(ScaleFactor);
        }
    }

    private float ReferenceScale(Vector2 pixels)
    {
        if (ReferenceSize is not { X: > 0, Y: > 0 } reference)
            return 1;
        var scales = pixels / reference;
        return ShowsWholeReference ? Math.Min(scales.X, scales.Y) : MathF.Pow(scales.X, 1 - MatchHeight) * MathF.Pow(scales.Y, MatchHeight);
    }

    private void MarkOrder()
    {
        if (HasObject && Object.World is { } world)
            Stage.Of(world).MarkOrder();
    }
}
