namespace Art;

/// <summary>The coverage and height maps of a <see cref="Body"/>.</summary>
public sealed record BodyForm(Plane SvgPaths, Plane Hull, Plane Height, Plane Broad, Plane Thickness, Plane? Hair, BodyForm.Extent Covered)
{
    public static BodyForm? Build(Body body, Picture picture)
    {
        var full = body.Coverage ?? picture.Stencil(body.Shapes);
        if (Extent.Of(full) is not { } covered)
            return null;
        var unit = picture.Unit;
        // The margin for glows and for closing gaps. With too little, the closed shape would grow to the edge.
        var room = (int)
            MathF.Ceiling(
                Math.Max(
                    body.Aura > 0 ? 26
                        : body.Shadow > 0 ? 15
                        : 8,
                    body.Close * 1.1f + 2
                ) * unit
            );
        var drawn = Cut(full, covered, room);
        var hull = drawn.Hull(body.Close, body.Holes);
        if (body.Solid)
            drawn.CopyFrom(hull);

        var thickness = drawn.Inflated();
        var round =
            body.Solid ? thickness
            : body.Swell == 0 ? null
            : hull.Inflated();
        var smooth = drawn.Like();
        var depth = body.Depth * unit * 0.5f;
        smooth.ForEach(at =>
        {
            var height = (1f - Exp(thickness.Read(at) * (-1 / depth))) * (body.Relief * depth);
            smooth.Write(at, round is null ? height : height + round.Read(at) * body.Swell);
        });

        var broad = smooth.Blurred(2.4f * unit);
        broad.ExtendEdges();
        var down = broad.Stride;
        var hair = body.Strokes is not null || body.Surface == "fur" ? Comb(body, picture, hull, broad) : null;
        if (!Surfaces.All.TryGetValue(body.Surface, out var relief))
            throw new InvalidDataException($"There is no surface '{body.Surface}'");
        var skin = smooth.Like();
        skin.ForEach(
            (at, u, v) =>
            {
                if (!Any(hull.Read(at) > 0.01f))
                    return;
                // Offset the texture by the slope, so that it seems to wrap around the body.
                u += (broad.Read(at - 1) - broad.Read(at + 1)) * 4.5f;
                v += (broad.Read(at - down) - broad.Read(at + down)) * 4.5f;
                var height =
                    smooth.Read(at)
                    + relief(u * (1 / body.SurfaceScale), v * (1 / body.SurfaceScale), picture.Seed + 31)
                        * (body.Bump * unit)
                        * (drawn.Read(at) * 0.65f + 0.35f);
                if (hair is not null)
                    height += hair.Read(at) * (body.Bump * unit * (body.Strokes ?? 0.75f));
                skin.Write(at, height);
            }
        );
        var fine = skin.Blurred(body.Softness * unit);
        fine.ExtendEdges();
        return new(drawn, hull, fine, skin.Blurred(3.2f * unit), thickness, hair, covered);
    }

    private static Plane Comb(Body body, Picture picture, Plane hull, Plane broad)
    {
        Plane alongX = hull.Like(),
            alongY = hull.Like();
        var down = hull.Stride;
        var angle = (body.StrokeAngle ?? 0) * MathF.PI / 180;
        float windX = MathF.Cos(angle);
        float windY = MathF.Sin(angle);
        hull.ForEach(at =>
        {
            Wide x = broad.Read(at + 1) - broad.Read(at - 1),
                y = broad.Read(at + down) - broad.Read(at - down);
            var length = Hypot(x, y) + 1e-5f;
            x /= length;
            y /= length;
            if (body.StrokeAngle is not null)
            {
                var way = Pick(x * windX + y * windY < 0f, Same(-0.55f), Same(0.55f));
                x = x * way + windX;
                y = y * way + windY;
                length = Hypot(x, y) + 1e-5f;
                x /= length;
                y /= length;
            }
            alongX.Write(at, x);
            alongY.Write(at, y);
        });
        return Grain.Along(
            alongX,
            alongY,
            (int)MathF.Round(body.StrokeLength * picture.Unit),
            0.42f * picture.Unit,
            hull,
            picture.Seed + 21
        );
    }

    /// <summary>Crops a plane to the covered area. A shape that the image's edge cuts off continues outside.</summary>
    private static Plane Cut(Plane full, Extent covered, int room)
    {
        // Align to the image's groups of eight pixels.
        int left = (covered.Left - room) & ~7;
        int right = (covered.Right + room + 8) & ~7;
        int top = covered.Top - room;
        int bottom = covered.Bottom + room + 1;
        var piece = new Plane(right - left, bottom - top, full.Unit, left, top);
        for (var y = 0; y < piece.Height; y++)
        {
            ReadOnlySpan<float> from = full.Row(Math.Clamp(y + top, 0, full.Height - 1));
            var to = piece.Row(y);
            for (var x = 0; x < to.Length; x++)
                to[x] = from[Math.Clamp(x + left, 0, full.Width - 1)];
        }
        return piece;
    }

    /// <summary>The box around everything that is covered, in pixels.</summary>
    public sealed record Extent(int Left, int Top, int Right, int Bottom)
    {
        public static Extent? Of(Plane plane)
        {
            int left = plane.Width;
            int right = -1;
            int top = plane.Height;
            int bottom = -1;
            for (var y = 0; y < plane.Height; y++)
            {
                var row = plane.Row(y);
                var first = row.IndexOfAnyInRange(0.02f, float.MaxValue);
                if (first < 0)
                    continue;
                left = Math.Min(left, first);
                right = Math.Max(right, row.LastIndexOfAnyInRange(0.02f, float.MaxValue));
                top = Math.Min(top, y);
                bottom = y;
            }
            return right < 0 ? null : new(left, top, right, bottom);
        }
    }
}
