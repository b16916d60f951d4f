using System.Numerics;

/// <summary>
/// Fills its rectangle with a sprite without stretching it: what does not fit is cropped. The corners can be rounded.
/// Without a sprite it draws a plain shape in its colour.
/// </summary>
public class CoverImage : Image
{
    /// <summary>The width over which a rounded outline fades out, in layout units. Software GL has no anti-aliasing.</summary>
    private const float EdgeSoftness = 0.9f;

    public CoverImage() { }

    public CoverImage(Sprite? sprite)
        : base(sprite) { }

    /// <summary>The point of the sprite that stays as near the centre as cropping allows, from (0, 0) lower left to (1, 1).</summary>
    public Vector2 Focus
    {
        get;
        set => Set(ref field, value);
    } = new(0.5f);

    /// <summary>Enlarges the sprite beyond what is needed to cover the rectangle. At least 1.</summary>
    public float Zoom
    {
        get;
        set => Set(ref field, Math.Max(1, value));
    } = 1;

    /// <summary>In layout units. It is limited to half the shorter side, which makes a square a circle.</summary>
    public float CornerRadius
    {
        get;
        set => Set(ref field, value);
    }

    /// <summary>Returns the corner radius to draw with.</summary>
    protected virtual float RadiusFor(Vector2 size) => CornerRadius;

    protected override void Build(Mesh mesh)
    {
        var rect = this.Rect.Local;
        if (rect.Width <= 0 || rect.Height <= 0)
            return;

        var uv = CroppedUv(rect.Size);
        var radius = Math.Min(RadiusFor(rect.Size), Math.Min(rect.Width, rect.Height) / 2);
        if (radius > 0)
            AddRounded(mesh, rect, uv, radius);
        else
            mesh.AddRect(rect, uv, (Color32)Color);
    }

    protected Rect CroppedUv(Vector2 size)
    {
        if (Sprite is not { } sprite)
            return default;

        var scales = size / sprite.Size;
        var visible = scales / (Math.Max(scales.X, scales.Y) * Zoom);
        var start = Vector2.Clamp(Focus - visible / 2, Vector2.Zero, Vector2.One - visible);
        return new Rect(sprite.Uv.Position + start * sprite.Uv.Size, visible * sprite.Uv.Size);
    }

    private void AddRounded(Mesh mesh, Rect rect, Rect uv, float radius)
    {
        var segmentCount = RoundedOutline.SegmentsPerCorner(radius);
        var pointCount = 4 * (uint)(segmentCount + 1);
        var color = (Color32)Color;
        var centre = mesh.Add(VertexAt(rect.Center, color));
        var toArcCentre = rect.Size / 2 - new Vector2(radius);
        for (var corner = 0; corner < 4; corner++)
        {
            var arcCentre = rect.Center + toArcCentre * new Vector2(corner is 0 or 3 ? 1 : -1, corner < 2 ? 1 : -1);
            for (var segment = 0; segment <= segmentCount; segment++)
            {
                var (sine, cosine) = MathF.SinCos((corner + (float)segment / segmentCount) * MathF.PI / 2);
                var outwards = new Vector2(cosine, sine);
                mesh.Add(VertexAt(arcCentre + outwards * (radius - EdgeSoftness), color));
                mesh.Add(VertexAt(arcCentre + outwards * radius, color with { A = 0 }));
            }
        }

        for (var point = 0u; point < pointCount; point++)
        {
            var inner = centre + 1 + 2 * point;
            var nextInner = centre + 1 + 2 * ((point + 1) % pointCount);

            // Each corner has a small fan of its own. Long thin triangles from the centre are slow in software GL.
            var segment = point % (uint)(segmentCount + 1);
            var cornerStart = inner - 2 * segment;
            if (segment == segmentCount)
            {
                mesh.AddTriangle(centre, cornerStart, inner);
                mesh.AddTriangle(centre, inner, nextInner);
            }
            else if (segment > 0)
            {
                mesh.AddTriangle(cornerStart, inner, nextInner);
            }
            mesh.AddTriangle(inner, inner + 1, nextInner + 1);
            mesh.AddTriangle(nextInner + 1, nextInner, inner);
        }

        Vertex VertexAt(Vector2 position, Color32 vertexColor) =>
            new(new Vector3(position, 0), vertexColor, uv.Position + (position - rect.Position) / rect.Size * uv.Size);
    }
}
