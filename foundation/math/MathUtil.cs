using System.Numerics;

namespace Tarvel;

/// <summary>Points, lines, rays and spheres. "Horizontal" is the plane of x and z.</summary>
public static partial class MathUtil
{
    /// <param name="Rotation">Euler angles in degrees.</param>
    /// <param name="Length">The point's new distance from the pivot. 0 or less keeps the old one.</param>
    public static Vector3 RotatePointAroundPivot(Vector3 Point, Vector3 Pivot, Vector3 Rotation, float Length = -1)
    {
        var arm = Vector3.Transform(Point - Pivot, Quaternion.FromEuler(Rotation));
        return Pivot + (Length > 0 ? arm.Normalised() * Length : arm);
    }

    /// <summary>Returns the nearest point on a line segment.</summary>
    public static Vector3 NearestPointOnLine(Vector3 lineStart, Vector3 lineEnd, Vector3 point)
    {
        var line = lineEnd - lineStart;
        var direction = line.Normalised();
        return lineStart + direction * Math.Clamp(Vector3.Dot(point - lineStart, direction), 0, line.Length());
    }

    /// <summary>
    /// Returns the nearest point on a line segment, ignoring height. A vertical segment gives its start.
    /// </summary>
    public static Vector3 NearestPointOnLineIgnoringY(Vector3 lineStart, Vector3 lineEnd, Vector3 point)
    {
        var length = (lineEnd - lineStart).WithY(0).Length();
        if (length == 0)
            return lineStart;
        var nearest = NearestPointOnLine(lineStart.WithY(0), lineEnd.WithY(0), point.WithY(0));
        return Vector3.Lerp(lineStart, lineEnd, (nearest - lineStart.WithY(0)).Length() / length);
    }

    /// <summary>Returns the nearest point on the ray's infinite line, which may be behind its origin.</summary>
    public static Vector3 NearestPointOnRay(Ray _Ray, Vector3 point) => _Ray.At(Vector3.Dot(point - _Ray.Origin, _Ray.Direction));

    /// <summary>Intersects a ray with a sphere. A ray that starts inside hits at its origin.</summary>
    public static bool IntersectRaySphere(
        Ray ray,
        Vector3 sphereOrigin,
        float sphereRadius,
        ref Vector3 IntersectPoint,
        ref float Magnitude
    )
    {
        var fromCentre = ray.Origin - sphereOrigin;
        var approach = Vector3.Dot(fromCentre, ray.Direction);
        var outside = fromCentre.LengthSquared() - sphereRadius * sphereRadius;
        var discriminant = approach * approach - outside;
        if ((outside > 0 && approach > 0) || discriminant < 0)
            return false;
        Magnitude = Math.Max(-approach - MathF.Sqrt(discriminant), 0);
        IntersectPoint = ray.At(Magnitude);
        return true;
    }

    /// <summary>Seen from above: height does not count.</summary>
    public static bool IsPointInCircle(Vector3 Point, float PointRadius, Vector3 Centre, float Radius, out float Distance)
    {
        Distance = (Point - Centre).MagnitudeXZ();
        return Distance - PointRadius < Radius;
    }

    public static bool IsPointInSphere(Vector3 Point, float PointRadius, Vector3 Centre, float Radius, out float Distance)
    {
        Distance = (Point - Centre).Length();
        return Distance - PointRadius < Radius;
    }

    /// <summary>Returns a point's signed horizontal distance from a line, multiplied by the line's length.</summary>
    public static float PerpDistance(Vector3 Point, Vector3 LineStart, Vector3 LineEnd) =>
        (Point.Z - LineStart.Z) * (LineEnd.X - LineStart.X) - (Point.X - LineStart.X) * (LineEnd.Z - LineStart.Z);

    /// <summary>Returns the shortest distance between two line segments.</summary>
    /// <param name="Point">The shortest vector from the second segment to the first.</param>
    public static float LineToLineDistance(Vector3 L1a, Vector3 L1b, Vector3 L2a, Vector3 L2b, out Vector3 Point)
    {
        const float tiny = 0.00001f;
        var first = L1b - L1a;
        var second = L2b - L2a;
        var between = L1a - L2a;
        var a = Vector3.Dot(first, first);
        var b = Vector3.Dot(first, second);
        var c = Vector3.Dot(second, second);
        var d = Vector3.Dot(first, between);
        var e = Vector3.Dot(second, between);

        // The nearest points are fractions of the segments: s / sWhole of the first, t / tWhole of the second. These are the
        // ones of the two lines without ends.
        var denominator = a * c - b * b;
        var isParallel = denominator < tiny;
        var s = b * e - c * d;
        var sWhole = isParallel ? 1 : denominator;
        var t = a * e - b * d;
        var tWhole = denominator;

        // If the point lies beyond an end of the first segment, that end is taken. Parallel lines are equally near everywhere.
        if (isParallel || s < 0)
        {
            s = 0;
            t = e;
            tWhole = c;
        }
        else if (s > sWhole)
        {
            s = sWhole;
            t = e + b;
            tWhole = c;
        }

        // If the point lies beyond an end of the second segment, that end is taken, and the point of the first nearest to it.
        if (t < 0 || t > tWhole)
        {
            var along = t < 0 ? -d : b - d;
            t = t < 0 ? 0 : tWhole;
            if (along < 0)
            {
                s = 0;
            }
            else if (along > a)
            {
                s = sWhole;
            }
            else
            {
                s = along;
                sWhole = a;
            }
        }

        Point = between + first * Fraction(s, sWhole) - second * Fraction(t, tWhole);
        return Point.Length();

        static float Fraction(float part, float whole) => MathF.Abs(part) < tiny ? 0 : part / whole;
    }

    /// <summary>Returns 1 inside the inner radius, falling to 0 at the outer radius, and -1 beyond it.</summary>
    public static float CalculateInnerOuterRadiusInfluence(Vector3 Position, Vector3 Origin, float InnerRadius, float OuterRadius)
    {
        var distance = (Position - Origin).Length();
        return distance > OuterRadius ? -1
            : distance <= InnerRadius ? 1
            : distance.RemapValueInRange(InnerRadius, OuterRadius, 1, 0);
    }
}
