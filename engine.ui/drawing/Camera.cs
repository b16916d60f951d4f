using System.Numerics;

namespace Engine.UI;

/// <summary>
/// Looks along the z axis of its object, x to the right and y upwards, at the objects on its layers and at the canvases
/// that name it. With a <see cref="Target"/> it draws into a texture, before all cameras of the screen.
/// </summary>
public sealed class Camera : Component
{
    public bool IsOrthographic { get; set; }

    /// <summary>Half the height of what an orthographic camera sees.</summary>
    public float HalfHeight { get; set; } = 5;

    /// <summary>Degrees between the lower and the upper edge of what a perspective camera sees.</summary>
    public float FieldOfView { get; set; } = 60;

    public float Near { get; set; } = 0.3f;

    public float Far { get; set; } = 1000;

    /// <summary>Cameras with a lower order draw first.</summary>
    public float Order { get; set; }

    /// <summary>One bit for each layer that it sees.</summary>
    public uint Layers { get; set; } = uint.MaxValue;

    /// <summary>What it fills its target with first; absent draws over what is there.</summary>
    public Color? Background { get; set; } = new Color(0, 0, 0, 0);

    public RenderTexture? Target { get; set; }

    /// <summary>After this camera has drawn, in the same frame. The renderer can copy the target now.</summary>
    public event Action<IRenderer>? Drawn;

    /// <summary>From the world to clip space, for a target of this width over height.</summary>
    public Matrix4x4 View(float aspect)
    {
        var eye = Placement.Position;
        var look = Matrix4x4.CreateLookToLeftHanded(eye, Placement.DirectionToWorld(Vector3.UnitZ), Placement.DirectionToWorld(Vector3.UnitY));
        return look * (IsOrthographic
            ? Matrix4x4.CreateOrthographicLeftHanded(2 * HalfHeight * aspect, 2 * HalfHeight, Near, Far)
            : Matrix4x4.CreatePerspectiveFieldOfViewLeftHanded(FieldOfView * MathF.PI / 180, aspect, Near, Far));
    }

    /// <summary>Textures come first, since the screen may show them.</summary>
    internal int ComparePlace(Camera other) =>
        Target is null != other.Target is null ? (Target is null ? 1 : -1) : Order.CompareTo(other.Order);

    /// <summary>In pixels: of its texture, or of the screen.</summary>
    internal Vector2 TargetSize => Target is { } target ? new Vector2(target.Width, target.Height) : World.Get<Screen>().Size;

    /// <summary>How much of the world it sees from its lower to its upper edge, at a distance.</summary>
    internal float HeightAt(float distance) => 2 * (IsOrthographic ? HalfHeight : distance * MathF.Tan(FieldOfView * MathF.PI / 360));

    protected override void OnEnabled() => Stage.Of(World).MarkOrder();

    internal void RaiseDrawn(IRenderer renderer) => Drawn?.Invoke(renderer);
}
