using System.Numerics;

namespace Engine;

/// <summary>A shape that <see cref="Physics"/> queries can hit while it is enabled and active.</summary>
public abstract class Collider : Component
{
    /// <summary>Returns a lower bound of a point's distance from the shape. It is 0 or negative inside.</summary>
    internal abstract float DistanceTo(Vector3 point);

    internal abstract Vector3 SurfaceNear(Vector3 point);

    protected internal override void OnEnabled() => World.Get<Physics>().Add(this);

    protected internal override void OnDisabled() => World.Get<Physics>().Remove(this);
}

public sealed class BoxCollider : Collider
{
    public Vector3 Size { get; set; } = Vector3.One;

    internal override float DistanceTo(Vector3 point)
    {
        var beyond = Vector3.Abs(ToBox(point)) - HalfSize;
        return Vector3.Max(beyond, Vector3.Zero).Length() + Math.Min(Math.Max(beyond.X, Math.Max(beyond.Y, beyond.Z)), 0);
    }

    internal override Vector3 SurfaceNear(Vector3 point) =>
        Placement.Position + Placement.DirectionToWorld(Vector3.Clamp(ToBox(point), -HalfSize, HalfSize));

    private Vector3 HalfSize => Vector3.Abs(Size * Placement.Scale) / 2;

    private Vector3 ToBox(Vector3 point) => Placement.DirectionToLocal(point - Placement.Position);
}

public sealed class SphereCollider : Collider
{
    public float Radius { get; set; } = 0.5f;

    internal override float DistanceTo(Vector3 point) => Vector3.Distance(point, Placement.Position) - WorldRadius;

    internal override Vector3 SurfaceNear(Vector3 point) => Placement.Position + (point - Placement.Position).Normalised() * WorldRadius;

    private float WorldRadius
    {
        get
        {
            var scale = Vector3.Abs(Placement.Scale);
            return Radius * Math.Max(scale.X, Math.Max(scale.Y, scale.Z));
        }
    }
}
