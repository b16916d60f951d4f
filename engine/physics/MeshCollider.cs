using System.Numerics;

namespace Engine;

/// <summary>A collider of any shape. It is hollow and hit from both sides. Every query visits every triangle.</summary>
public sealed class MeshCollider : Collider
{
    /// <summary>Null is never hit.</summary>
    public TriangleMesh? Mesh { get; set; }

    internal override float DistanceTo(Vector3 point) => Vector3.Distance(point, SurfaceNear(point));

    internal override Vector3 SurfaceNear(Vector3 point)
    {
        var nearest = Vector3.PositiveInfinity;
        for (var i = 0; i + 2 < Mesh?.Triangles.Length; i += 3)
            nearest = Nearer(point, nearest, NearestOnTriangle(point, VertexAt(i), VertexAt(i + 1), VertexAt(i + 2)));
        return nearest;

        Vector3 VertexAt(int index) => Placement.PointToWorld(Mesh!.Vertices[Mesh.Triangles[index]]);
    }

    private static Vector3 NearestOnTriangle(Vector3 point, Vector3 a, Vector3 b, Vector3 c)
    {
        var normal = Vector3.Cross(b - a, c - a);
        if (IsInside(a, b) && IsInside(b, c) && IsInside(c, a))
            return point - normal * (Vector3.Dot(point - a, normal) / normal.LengthSquared());
        return Nearer(point, NearestOnEdge(a, b), Nearer(point, NearestOnEdge(b, c), NearestOnEdge(c, a)));

        bool IsInside(Vector3 from, Vector3 to) => Vector3.Dot(Vector3.Cross(to - from, point - from), normal) > 0;

        Vector3 NearestOnEdge(Vector3 from, Vector3 to) =>
            from == to
                ? from
                : Vector3.Lerp(from, to, Math.Clamp(Vector3.Dot(point - from, to - from) / (to - from).LengthSquared(), 0, 1));
    }

    private static Vector3 Nearer(Vector3 point, Vector3 first, Vector3 second) =>
        Vector3.DistanceSquared(point, second) < Vector3.DistanceSquared(point, first) ? second : first;
}
