using System.Numerics;

namespace Engine.UI;

/// <summary>
/// Looks along the z axis of its object, x to the right and y upwards, at the objects on its layers and at the canvases
/// that name it. With a <see cref="Target"/> it draws into a texture, before all cameras of the screen.
/// </summary>
public sealed class Camera : Component
{
    private const float FlatDistance = 1000;

    /// <summary>
    /// Stands so that it sees the places of the world as the pixels of its target, as overlays do. All canvases then share
    /// one space, and what flies from one to another finds its way.
    /// </summary>
    public bool MatchesPixels { get; set; }

    public bool IsOrthographic { get; set; }

    /// <summary>Half the height of what an orthographic camera sees.</summary>
    public float HalfHeight { get; set; } = 5;

    /// <summary>Degrees between the lower and the upper edge of what a perspective camera sees.</summary>
    public float FieldOfView { get; set; } = 60;

    public float Near { get; set; } = 0.3f;

    public float Far { get; set; } = 1000;

    /// <summary>Cameras with a lower order draw first.</summary>
    public float Order
    {
        get;
        set
        {
            field = value;
            MarkOrder();
        }
    }

    /// <summary>One bit for each layer that it sees.</summary>
    public uint Layers { get; set; } = uint.MaxValue;

    /// <summary>What it fills its target with first; absent draws over what is there.</summary>
    public Color? Background { get; set; } = new Color(0, 0, 0, 0);

    /// <summary>Absent for the screen.</summary>
    public RenderTexture? Target
    {
        get;
        set
        {
            field = value;
            MarkOrder();
        }
    }

    /// <summary>After this camera has drawn, in the same frame. The renderer can copy the target now.</summary>
    public event Action<IRenderer>? Drawn;

    /// <summary>From the world to clip space, for a target of this width over height.</summary>
    public Matrix4x4 View(float aspect)
    {
        var eye = Placement.Position;
        var (near, far) = MatchesPixels ? (PixelDistance / 100, PixelDistance * 10) : (Near, Far);
        var look = Matrix4x4.CreateLookToLeftHanded(
            eye,
            Placement.DirectionToWorld(Vector3.UnitZ),
            Placement.DirectionToWorld(Vector3.UnitY)
        );
        return look
            * (
                IsOrthographic
                    ? Matrix4x4.CreateOrthographicLeftHanded(2 * HalfHeight * aspect, 2 * HalfHeight, near, far)
                    : Matrix4x4.CreatePerspectiveFieldOfViewLeftHanded(FieldOfView * MathF.PI / 180, aspect, near, far)
            );
    }

    /// <summary>In pixels: of its texture, or of the screen.</summary>
    internal Vector2 TargetSize => Target is { } target ? new Vector2(target.Width, target.Height) : World.Get<Screen>().Size;

    /// <summary>How much of the world it sees from its lower to its upper edge, at a distance.</summary>
    internal float HeightAt(float distance) => 2 * (IsOrthographic ? HalfHeight : distance * MathF.Tan(FieldOfView * MathF.PI / 360));

    internal bool IsInWorld => HasObject && !IsDestroyed && Object.World is not null;

    /// <summary>Where a canvas stands that fills its view.</summary>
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

    private void MarkOrder()
    {
        if (HasObject && Object.World is { } world)
            Stage.Of(world).MarkOrder();
    }

    internal void RaiseDrawn(IRenderer renderer)
    {
        try
        {
            Drawn?.Invoke(renderer);
        }
        catch (Exception fault)
        {
            World.Log.Exception(fault, this);
        }
    }
}
