namespace Engine.UI;

/// <summary>One thing to draw in one pass.</summary>
internal struct DrawingStep
{
    /// <summary>Layer, order and place in the tree.</summary>
    public long Key;

    public Drawable Drawable;
    public MaskUse Mask;
    public byte MaskLevel;
    public bool IsSeen;

    /// <summary>The number of the next step in the same command, or -1.</summary>
    public int Next;

    public uint FirstVertex;
}

/// <summary>All that one camera draws, or the overlay where there is none, from back to front.</summary>
internal sealed class DrawingPass(Camera? camera)
{
    public GrowingArray<DrawingStep> Steps = new(64);

    public Camera? Camera => camera;
}

/// <summary>
/// The one sorting rule for graphics, particles and meshes: layer, then order, then place in the tree. It is gathered
/// anew when the tree changes; what is only switched off and on keeps its place.
/// </summary>
internal sealed class DrawingOrder
{
    private readonly List<DrawingPass> passes = [], spare = [];
    private readonly List<Canvas> canvases = [];
    private readonly List<Camera> cameras = [];
    private readonly DrawingPass overlay = new(null);
    private SortingLayers layers = null!;
    private LayoutQueue listeners = null!;
    private bool isStale = true;
    private uint place;

    /// <summary>The number of the last gathering.</summary>
    public int Number { get; private set; }

    /// <summary>In the order of drawing: into textures, onto the screen, the overlay.</summary>
    public List<DrawingPass> Passes => passes;

    public List<Canvas> Canvases => canvases;

    public void MarkStale() => isStale = true;

    public void Refresh(World world, LayoutQueue layout)
    {
        if (!isStale) return;
        isStale = false;
        Number++;
        place = 0;
        layers = world.Get<SortingLayers>();
        canvases.Clear();
        listeners = layout;
        layout.ForgetListeners();
        cameras.Clear();
        var scenes = world.Scenes.Loaded;
        for (var i = 0; i < scenes.Count; i++)
            for (var j = 0; j < scenes[i].Roots.Count; j++) FindCameras(scenes[i].Roots[j]);
        cameras.Sort(static (left, right) => left.ComparePlace(right));

        spare.AddRange(passes);
        passes.Clear();
        foreach (var camera in cameras) passes.Add(PassOf(camera));
        passes.Add(overlay);
        spare.Clear();
        foreach (var pass in passes) pass.Steps.Clear();

        for (var i = 0; i < scenes.Count; i++)
            for (var j = 0; j < scenes[i].Roots.Count; j++) Visit(scenes[i].Roots[j], default);
        foreach (var pass in passes) Sort(pass.Steps.Items);
    }

    private DrawingPass PassOf(Camera camera)
    {
        foreach (var pass in spare)
            if (ReferenceEquals(pass.Camera, camera)) return pass;
        return new DrawingPass(camera);
    }

    private void FindCameras(SceneObject from)
    {
        if (!from.IsActive) return;
        var components = from.Components;
        for (var i = 0; i < components.Count; i++)
            if (components[i] is Camera camera) cameras.Add(camera);
        for (var i = 0; i < from.Children.Count; i++) FindCameras(from.Children[i]);
    }

    private void Visit(SceneObject it, Surroundings around)
    {
        if (!it.IsActive) return;
        if (it.Placement is RectPlacement rect) rect.Gathering = Number;
        var components = it.Components;
        ShapeMask? shape = null;
        Drawable? shapeGraphic = null;
        for (var i = 0; i < components.Count; i++)
        {
            if (components[i] is not ISurroundings surroundings) continue;
            surroundings.Apply(ref around);
            if (surroundings is Canvas canvas) canvases.Add(canvas);
            if (surroundings is ShapeMask { IsEnabled: true } mask) shape = mask;
        }
        for (var i = 0; i < components.Count; i++)
        {
            if (components[i] is not Drawable drawable) continue;
            drawable.Around = around;
            if (shape is not null && drawable is Graphic) shapeGraphic = drawable;
            if (shapeGraphic is null || shape!.ShowsGraphic) Add(drawable, around, MaskUse.Inside);
        }
        var hearsSize = false;
        for (var i = 0; i < components.Count; i++)
        {
            (components[i] as ISurroundings)?.ApplyBelow(ref around);
            hearsSize |= components[i] is IHearsSize;
        }
        if (hearsSize) listeners.AddListener(it);

        if (shapeGraphic is not null)
        {
            around.Shapes++;
            Add(shapeGraphic, around, MaskUse.Raise);
        }
        for (var i = 0; i < it.Children.Count; i++) Visit(it.Children[i], around);
        if (shapeGraphic is not null) Add(shapeGraphic, around, MaskUse.Lower);
    }

    private void Add(Drawable drawable, in Surroundings around, MaskUse mask)
    {
        var (layer, order) = drawable.DrawingOrder;
        var step = new DrawingStep
        {
            Key = (long)Math.Clamp(layers.PlaceOf(layer), -1000, 1000) << 50 | (long)(Math.Clamp(order, short.MinValue, short.MaxValue) - short.MinValue) << 32 | place++,
            Drawable = drawable,
            Mask = mask,
            MaskLevel = (byte)around.Shapes,
        };
        // What stands on a canvas is drawn by that canvas's camera, anything else by every camera.
        var root = around.Root is { Mode: not CanvasMode.World } ? around.Root : null;
        var camera = root?.Mode == CanvasMode.Camera ? root.Camera : null;
        foreach (var pass in passes)
            if (root is null ? pass.Camera is not null : ReferenceEquals(pass.Camera, camera)) pass.Steps.Add(step);
    }

    private static void Sort(Span<DrawingStep> steps)
    {
        for (var i = 1; i < steps.Length; i++)
        {
            if (steps[i - 1].Key <= steps[i].Key) continue;
            steps.Sort(static (left, right) => left.Key.CompareTo(right.Key));
            return;
        }
    }
}
