using System.Numerics;

namespace Tarvel;

/// <summary>Finds the ground, ceilings and obstacles. A radius above 0 casts a sphere instead of a ray.</summary>
public static class PhysicsUtil
{
    private const float BelowAllGround = 100;
    private const float AboveOwnGround = 0.1f;
    private const float ViewDistance = 200;

    private static Physics Physics => World.Current.Get<Physics>();

    /// <summary>Returns the height of the ground, or a value far below the position if there is none.</summary>
    public static float GetFloorHeight(Vector3 Position, int LayerMask, float Distance, float Radius = -1)
    {
        var reach = Math.Max(Radius, 0);
        var start = Position + Vector3.UnitY * reach;
        return RayCast(start, -Vector3.UnitY, LayerMask, Distance + reach, out var hit, Radius) ? hit.Point.Y : Position.Y - BelowAllGround;
    }

    /// <param name="HasHitFloor">Whether the cast hit the terrain, which means that the position is below the
    /// ground.</param>
    public static float GetCeilingHeight(out bool HasHitFloor, Vector3 Position, int LayerMask, float Distance, float Radius = -1)
    {
        var reach = Math.Max(Radius, 0);
        var start = Position + Vector3.UnitY * (AboveOwnGround + reach);
        var hasHit = RayCast(start, Vector3.UnitY, LayerMask, Distance + reach, out var hit, Radius);
        HasHitFloor = hasHit && hit.Collider is HeightField;
        return hasHit ? hit.Point.Y : Position.Y + Distance;
    }

    /// <summary>Returns the floor height at a position, measured down from the ceiling, so that it also works below the floor.</summary>
    public static float GetFloorHeightWithCeilingFirst(Vector3 Position, int LayerMask, float Distance, float Radius = -1)
    {
        var ceiling = GetCeilingHeight(out var hasHitFloor, Position, LayerMask, Distance, Radius);
        if (hasHitFloor)
            ceiling = GetCeilingHeight(out _, Position.WithY(ceiling), LayerMask, Distance, Radius);
        return GetFloorHeight(Position.WithY(ceiling - 0.01f), LayerMask, 2 * Distance, Radius);
    }

    public static bool RayCast(Vector3 Position, Vector3 Direction, int LayerMask, float Distance, out RayHit hit, float Radius = -1) =>
        Physics.CastSphere(new Ray(Position, Direction), Math.Max(Radius, 0), Distance, LayerMask, out hit);

    /// <summary>Returns the position of the first obstacle, or the end of the cast if there is none.</summary>
    public static Vector3 GetSlopeRaycastPosition(Vector3 Position, Vector3 Direction, int LayerMask, float Distance) =>
        RayCast(Position, Direction, LayerMask, Distance, out var hit) ? hit.Point : Position + Direction * Distance;

    /// <summary>
    /// Finds the world position under a screen point and returns whether anything was hit. A hit on the blocking layer leaves the
    /// target unchanged.
    /// </summary>
    /// <param name="fromCamera">The camera's ray through the point.</param>
    public static bool ScreenToWorld(Ray fromCamera, int LayerMask, ref Vector3 TargetPoint, int BlockLayerBit = 0)
    {
        if (!Physics.CastRay(fromCamera, ViewDistance, LayerMask | 1 << BlockLayerBit, out var hit))
            return false;
        if (hit.Object.Layer != BlockLayerBit)
            TargetPoint = hit.Point;
        return true;
    }

    /// <summary>
    /// Returns whether a collider lies within the radius of a line segment. It tests a row of spheres along it.
    /// </summary>
    public static bool CheckCapsule(Vector3 Start, Vector3 End, float Radius, int LayerMask)
    {
        ArgumentOutOfRangeException.ThrowIfNegativeOrZero(Radius);
        var direction = (End - Start).Normalised();
        var length = (End - Start).Length();
        for (var way = 0f; way == 0 || way + 2 * Radius < length; way += 2 * Radius)
            if (Physics.OverlapsSphere(Start + direction * way, Radius, LayerMask))
                return true;
        return Physics.OverlapsSphere(End, Radius, LayerMask);
    }
}
