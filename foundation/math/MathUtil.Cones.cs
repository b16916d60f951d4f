using System.Numerics;

namespace Tarvel;

public static partial class MathUtil
{
    /// <summary>Returns whether a sphere touches a cone.</summary>
    /// <param name="ConeDirection">The cone's axis, normalised.</param>
    /// <param name="Distance">The distance along the axis at which the sphere was tested.</param>
    public static bool IsPointInCone(
        Vector3 Point,
        float PointRadius,
        Vector3 ConeTip,
        Vector3 ConeDirection,
        float ConeLength,
        float StartRadius,
        float EndRadius,
        out float Distance
    )
    {
        Distance = Along(Point);
        if (Distance + PointRadius < 0 || Distance - PointRadius > ConeLength)
            return false;

        // The point of the cone's cross-section at that distance that is nearest to the sphere.
        var along = Distance.Within(0.01f, ConeLength - 0.01f);
        var radius = RadiusAt(along);
        var side = Math.Clamp(PerpDistance(Point, ConeTip, ConeTip + ConeDirection), -radius, radius);
        var nearest = ConeTip + ConeDirection * along + new Vector3(-ConeDirection.Z, ConeDirection.Y, ConeDirection.X) * side;

        // The point of the sphere that is nearest to it.
        var way = nearest - Point;
        var touch = way.Length() <= PointRadius ? nearest : Point + way.Normalised() * PointRadius;
        Distance = Along(touch);
        return Distance >= 0 && Distance <= ConeLength && (touch - ConeTip - ConeDirection * Distance).Length() <= RadiusAt(Distance);

        float Along(Vector3 point) => Vector3.Dot(point - ConeTip, ConeDirection);

        float RadiusAt(float distance) => (distance / ConeLength).RemapValueInRange(0, 1, StartRadius, EndRadius);
    }

    /// <inheritdoc cref="IsPointInCone(Vector3, float, Vector3, Vector3, float, float, float, out float)"/>
    public static bool IsPointInCone(
        Vector3 Point,
        float PointRadius,
        Vector3 ConeTip,
        Vector3 ConeDirection,
        float ConeLength,
        float ConeAngle,
        out float Distance
    )
    {
        var endRadius = MathF.Sin(ConeAngle * (MathF.PI / 180) * 0.5f) * ConeLength;
        return IsPointInCone(
            Point,
            PointRadius,
            ConeTip,
            ConeDirection,
            ConeLength,
            Math.Min(endRadius * 0.5f, 1),
            endRadius,
            out Distance
        );
    }

    /// <summary>Seen from above: height does not count.</summary>
    public static bool IsPointIn2DCone(
        Vector3 Point,
        float PointRadius,
        Vector3 ConeTip,
        Vector3 ConeDirection,
        float ConeLength,
        float StartRadius,
        float EndRadius,
        out float Distance
    ) =>
        IsPointInCone(
            Point.WithY(ConeTip.Y),
            PointRadius,
            ConeTip,
            ConeDirection.WithY(0).Normalised(),
            ConeLength,
            StartRadius,
            EndRadius,
            out Distance
        );

    /// <inheritdoc cref="IsPointIn2DCone(Vector3, float, Vector3, Vector3, float, float, float, out float)"/>
    public static bool IsPointIn2DCone(
        Vector3 Point,
        float PointRadius,
        Vector3 ConeTip,
        Vector3 ConeDirection,
        float ConeLength,
        float ConeAngle,
        out float Distance
    ) =>
        IsPointInCone(
            Point.WithY(ConeTip.Y),
            PointRadius,
            ConeTip,
            ConeDirection.WithY(0).Normalised(),
            ConeLength,
            ConeAngle,
            out Distance
        );
}
