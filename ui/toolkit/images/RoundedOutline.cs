using System.Numerics;

/// <summary>A line along the inside of its rectangle, with rounded corners. It lets the pointer through.</summary>
public sealed class RoundedOutline : Graphic
{
    /// <summary>The width over which both edges fade out, in layout units. Software GL has no anti-aliasing.</summary>
    private const float EdgeSoftness = 0.9f;

    public RoundedOutline() => ReceivesPointer = false;

    public float Thickness
    {
        get;
        set => Set(ref field, value);
    } = 2;

    /// <summary>In layout units. It is limited to half the shorter side, which makes a square a circle.</summary>
    public float CornerRadius
    {
        get;
        set => Set(ref field, value);
    }

    /// <summary>Returns how many straight lines replace a quarter of a circle, so that one cannot see its vertices.</summary>
    public static int SegmentsPerCorner(float radius)
    {
        const int minSegments = 8;
        const float maxDeviation = 0.1f;
        return Math.Max(minSegments, (int)MathF.Ceiling(MathF.PI / 2 * MathF.Sqrt(radius / (8 * maxDeviation))));
    }

    /// <summary>Adds bands between rings that follow a rounded rectangle. A ring with a negative inset lies outside it.</summary>
    public static void AddRings(Mesh mesh, Rect rect, float radius, ReadOnlySpan<(float Inset, Color32 Color)> rings)
    {
        var segmentCount = SegmentsPerCorner(radius);
        var pointCount = 4 * (uint)(segmentCount + 1);
        var ringCount = (uint)rings.Length;
        var toArcCentre = rect.Size / 2 - new Vector2(radius);
        var first = (uint)mesh.Vertices.Length;
        for (var corner = 0; corner < 4; corner++)
        {
            var arcCentre = rect.Center + toArcCentre * new Vector2(corner is 0 or 3 ? 1 : -1, corner < 2 ? 1 : -1);
            for (var segment = 0; segment <= segmentCount; segment++)
            {
                var (sine, cosine) = MathF.SinCos((corner + (float)segment / segmentCount) * MathF.PI / 2);
                foreach (var (inset, color) in rings)
                    mesh.Add(new Vertex(new Vector3(arcCentre + new Vector2(cosine, sine) * (radius - inset), 0), color, default));
            }
        }

        for (var point = 0u; point < pointCount; point++)
        {
            for (var ring = 0u; ring < ringCount - 1; ring++)
            {
                var here = first + point * ringCount + ring;
                var next = first + (point + 1) % pointCount * ringCount + ring;
                mesh.AddTriangle(here, here + 1, next + 1);
                mesh.AddTriangle(next + 1, next, here);
            }
        }
    }

    protected override void Build(Mesh mesh)
    {
        const float fade = EdgeSoftness / 2;
        var rect = this.Rect.Local;
        var radius = Math.Min(CornerRadius, Math.Min(rect.Width, rect.Height) / 2);
        var solid = (Color32)Color;
        var clear = solid with { A = 0 };
        AddRings(mesh, rect, radius, [(-fade, clear), (fade, solid), (Thickness - fade, solid), (Thickness + fade, clear)]);
    }
}
