using System.Numerics;

namespace Engine.UI;

public enum CanvasMode
{
    /// <summary>Drawn over all cameras, in screen space.</summary>
    Overlay,

    /// <summary>Fills the view of <see cref="Canvas.Camera"/>.</summary>
    Camera,

    /// <summary>An object in the world, as large as its rectangle.</summary>
    World,
}

/// <summary>
/// Draws all graphics below it. A root canvas takes its size from the screen or its camera. A nested canvas only changes the
/// drawing order of its children, if <see cref="HasOwnOrder"/> is set.
/// </summary>
public sealed class Canvas : Component, IInheritedStateSource
{
    public CanvasMode Mode { get; set; }

    /// <summary>The camera that draws this canvas in <see cref="CanvasMode.Camera"/> mode.</summary>
    public Camera? Camera
    {
        get;
        set
        {
            field = value;
            this.MarkOrderDirty();
        }
    }

    /// <summary>The distance from the camera to the canvas, in world units.</summary>
    public float PlaneDistance { get; set; } = 100;

    /// <summary>The size that the layout was designed for. The canvas scales to the screen; null keeps one unit to the pixel.</summary>
    public Vector2? ReferenceSize { get; set; }

    /// <summary>
    /// Whether the canvas scales so that all of <see cref="ReferenceSize"/> is in view. Otherwise, its width and its height count alike.
    /// </summary>
    public bool ShowsWholeReference { get; set; }

    /// <summary>Whether a nested canvas is sorted by its own layer and order. It then also ignores the masks above it.</summary>
    public bool HasOwnOrder
    {
        get;
        set => this.SetOrderProperty(ref field, value);
    }

    public int Order
    {
        get;
        set => this.SetOrderProperty(ref field, value);
    }

    /// <summary>The name of the canvas's sorting layer. Layers are compared before <see cref="Order"/>.</summary>
    public string SortingLayer
    {
        get;
        set => this.SetOrderProperty(ref field, value);
    } = SortingLayers.Default;

    /// <summary>An extra scale factor, multiplied with the one that follows from <see cref="ReferenceSize"/>.</summary>
    public float Scale { get; set; } = 1;

    /// <summary>
    /// Whether text snaps to whole pixels in the first frame. Set it on a canvas that is rendered only once. Otherwise text snaps
    /// when it stops moving, because snapping in motion looks jerky.
    /// </summary>
    public bool IsDrawnOnce { get; set; }

    /// <summary>The number of pixels in one layout unit.</summary>
    public float ScaleFactor { get; private set; } = 1;

    /// <summary>The number of pixels in one world unit at the distance of this root canvas.</summary>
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

    /// <summary>The topmost canvas above this one, or this one.</summary>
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

    /// <summary>Whether this canvas and all canvases above it are enabled.</summary>
    internal bool IsShown => IsEnabled && outer is not { IsShown: false };

    void IInheritedStateSource.Apply(ref InheritedState inherited)
    {
        outer = inherited.Canvas;
        var isRoot = outer is null;
        if (isRoot || HasOwnOrder)
        {
            inherited = inherited with { Ordering = this, Mask = null, Shapes = 0 };
            if (isRoot)
                inherited.Root = this;
        }
        inherited.Canvas = this;
    }

    protected override void OnCreated()
    {
        Stage.Of(World);
        FitScreen();
    }

    /// <summary>Positions and sizes a root canvas to fill the screen or its camera's view.</summary>
    internal void FitScreen()
    {
        if (Mode == CanvasMode.World || !IsRoot)
            return;
        // The camera may be added to the world after its canvas. Until then the canvas covers the screen.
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
        return ShowsWholeReference ? Math.Min(scales.X, scales.Y) : MathF.Sqrt(scales.X * scales.Y);
    }
}
