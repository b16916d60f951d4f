using System.Numerics;

namespace Engine.UI;

/// <summary>
/// Renders the objects on its layers and the canvases that use it. It looks along its object's z axis, with x to the right and y
/// up. A camera with a <see cref="Target"/> renders into that texture, before all screen cameras.
/// </summary>
public sealed class Camera : Component
{
    private const float FlatDistance = 1000;

    private float? customAspect;
    private Matrix4x4? customProjection;

    /// <summary>
    /// Whether the camera places itself so that one world unit is one pixel. Its canvases then share their space with overlay
    /// canvases.
    /// </summary>
    public bool MatchesPixels { get; set; }

    public bool IsOrthographic { get; set; }

    /// <summary>Half the height of an orthographic camera's view, in world units.</summary>
    public float HalfHeight { get; set; } = 5;

    /// <summary>The vertical field of view of a perspective camera, in degrees.</summary>
    public float FieldOfView { get; set; } = 60;

    public float Near { get; set; } = 0.3f;

    public float Far { get; set; } = 1000;

    /// <summary>The camera's place in the rendering order. Lower values render first.</summary>
    public float Order
    {
        get;
        set
        {
            field = value;
            this.MarkOrderDirty();
        }
    }

    /// <summary>The layers that the camera renders, as a bit mask.</summary>
    public uint Layers { get; set; } = uint.MaxValue;

    /// <summary>The colour that the target is cleared to. Null draws over the target's content.</summary>
    public Color? Background { get; set; } = new Color(0, 0, 0, 0);

    /// <summary>The texture to render into. Null renders to the screen.</summary>
    public RenderTexture? Target
    {
        get;
        set
        {
            field = value;
            this.MarkOrderDirty();
        }
    }

    /// <summary>Raised right after the camera has rendered. A handler can use the renderer to copy the target.</summary>
    public event Action<IRenderer>? Drawn;

    /// <summary>The view's width over its height. It is the target's until it is set, and again after <see cref="ResetAspect"/>.</summary>
    public float Aspect
    {
        get => customAspect ?? TargetSize.X / TargetSize.Y;
        set => customAspect = value;
    }

    /// <summary>
    /// The projection matrix in OpenGL's convention: the camera looks along -z, and depth goes from -1 to 1. Once set, it replaces
    /// the field of view, the aspect and the clip distances until <see cref="ResetProjection"/>.
    /// </summary>
    public Matrix4x4 Projection
    {
        get => customProjection ?? FlipZ * StandardProjection(Aspect) * ToSignedDepth;
        set => customProjection = value;
    }

    /// <summary>Whether <see cref="Projection"/> or <see cref="Aspect"/> has been set.</summary>
    internal bool HasCustomProjection => customProjection is not null || customAspect is not null;

    private static Matrix4x4 FlipZ => Matrix4x4.CreateScale(1, 1, -1);

    private static Matrix4x4 ToSignedDepth => Matrix4x4.Identity with { M33 = 2, M43 = -1 };

    private static Matrix4x4 FromSignedDepth => Matrix4x4.Identity with { M33 = 0.5f, M43 = 0.5f };

    public void ResetAspect() => customAspect = null;

    public void ResetProjection() => customProjection = null;

    /// <summary>Returns the view-projection matrix for a target with the given aspect ratio.</summary>
    public Matrix4x4 View(float aspect)
    {
        var look = Matrix4x4.CreateLookToLeftHanded(
            Placement.Position,
            Placement.DirectionToWorld(Vector3.UnitZ),
            Placement.DirectionToWorld(Vector3.UnitY)
        );
        return look * (customProjection is { } custom ? FlipZ * custom * FromSignedDepth : StandardProjection(customAspect ?? aspect));
    }

    private Matrix4x4 StandardProjection(float aspect)
    {
        var (near, far) = MatchesPixels ? (PixelDistance / 100, PixelDistance * 10) : (Near, Far);
        return IsOrthographic
            ? Matrix4x4.CreateOrthographicLeftHanded(2 * HalfHeight * aspect, 2 * HalfHeight, near, far)
            : Matrix4x4.CreatePerspectiveFieldOfViewLeftHanded(FieldOfView * MathF.PI / 180, aspect, near, far);
    }

    /// <summary>The size of the target texture or of the screen, in pixels.</summary>
    internal Vector2 TargetSize => Target is { } target ? new Vector2(target.Width, target.Height) : World.Get<Screen>().Size;

    /// <summary>Returns the height of the view at a distance from the camera, in world units.</summary>
    internal float HeightAt(float distance) => 2 * (IsOrthographic ? HalfHeight : distance * MathF.Tan(FieldOfView * MathF.PI / 360));

    internal bool IsInWorld => HasObject && !IsDestroyed && Object.World is not null;

    /// <summary>Returns the distance at which a canvas that fills the view is placed.</summary>
    internal float CanvasDistance(float wanted) => MatchesPixels ? PixelDistance : wanted;

    private float PixelDistance => IsOrthographic ? FlatDistance : TargetSize.Y / 2 / MathF.Tan(FieldOfView * MathF.PI / 360);

    protected override void OnCreated() => Fit();

    protected override void OnEnabled() => Stage.Of(World).Add(this);

    protected override void OnDisabled() => Stage.Of(World).Remove(this);

    internal void Fit()
    {
        if (!MatchesPixels)
            return;
        var size = TargetSize;
        HalfHeight = size.Y / 2;
        Placement.Rotation = Quaternion.Identity;
        Placement.Position = new Vector3(size / 2, -PixelDistance);
    }

    internal void RaiseDrawn(IRenderer renderer)
    {
        try
        {
            Drawn?.Invoke(renderer);
        }
        catch (Exception exception)
        {
            World.Log.Exception(exception, this);
        }
    }
}
