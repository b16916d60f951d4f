/*
 * Adds glowing things to a picture, and dark things that the lamp rims. Lines fixes the steps for
 * line art: Draw rasterises the strokes, blurs them twice and adds the sum as light, while Halo,
 * Bolt and Web supply just the strokes through Trace. Fire works alike, with its shape coming from
 * Cover, which Breath replaces. Shafts gathers its beams from picture.Open, which Fire raises, so
 * it sees only the layers drawn before it. Planes made from the picture share its pixel index,
 * which is why one index serves several of them in a loop.
 */
using SkiaSharp;

namespace Art;

/// <summary>A hot dot with a halo.</summary>
public sealed record Glow : Layer
{
    public float X { get; init; }

    public float Y { get; init; }

    public float Radius { get; init; } = 2;

    public Colour Colour { get; init; }

    public float Power { get; init; } = 1;

    public override void Draw(Picture picture)
    {
        var from = (int)((Y - Radius * 6) * picture.Unit);
        picture.Red.ForEach((at, u, v) =>
        {
            var distance = Hypot(u - X, v - Y) * (1 / Radius);
            // Pixels come in groups, and a group is skipped only when none of it lies within six
            // radii; there the halo term has just reached zero.
            if (!Any(distance < 6f)) return;
            var halo = Max(Wide.Zero, 1f - distance * (1 / 6f));
            var square = distance * distance;
            var core = Pick(distance < 1.4f, Exp(square * -5f) * (Power * 0.7f), Wide.Zero);
            picture.Shine(at, (Colours)Colour * ((Exp(square * -1.2f) * 1.5f + halo * halo * halo * 0.2f) * Power) + core);
        }, from);
    }
}

/// <summary>Thin lines of pure light.</summary>
public abstract record Lines : Layer
{
    public Colour Colour { get; init; } = Colour.White;

    public float Power { get; init; } = 0.5f;

    public float Halo { get; init; } = 4;

    /// <summary>
    /// Turns the strokes of Trace into light. The stroke style is set before Trace runs, so a
    /// subclass has to choose only its widths.
    /// </summary>
    public override void Draw(Picture picture)
    {
        var lines = picture.Stencil((canvas, paint) =>
        {
            paint.IsStroke = true;
            Trace(picture, canvas, paint);
        });
        // Two blurs, one a quarter as wide, give a bright seam close to the line and a faint
        // spread further out.
        Plane wide = lines.Blurred(Halo * picture.Unit), near = lines.Blurred(Halo * 0.25f * picture.Unit);
        lines.ForEach(at =>
        {
            var core = lines.Read(at) * (0.8f * Power);
            // The core counts twice, once tinted and once plain, so the middle of a line goes
            // towards white while its halo keeps Colour.
            picture.Shine(at, (Colours)Colour * (core + (near.Read(at) * 0.9f + wide.Read(at) * 1.1f) * Power) + core);
        });
    }

    /// <summary>
    /// Called once for each Draw, with canvas and paint lent for that call; strokes become
    /// coverage, and the colour comes later from Colour.
    /// </summary>
    protected abstract void Trace(Picture picture, SKCanvas canvas, SKPaint paint);
}

/// <summary>A ring with marks like a dial's, behind a hero's head or around a spell.</summary>
public sealed record Halo : Lines
{
    public float X { get; init; } = 128;

    public float Y { get; init; } = 104;

    public float[] Rings { get; init; } = [];

    public int Marks { get; init; }

    /// <summary>Every how many marks a long one comes.</summary>
    public int Long { get; init; } = 3;

    public float From { get; init; }

    public float To { get; init; }

    public float LongTo { get; init; }

    public float Width { get; init; } = 1;

    /// <summary>Part of the rings, in degrees.</summary>
    public float[] Arc { get; init; } = [0, 360];

    protected override void Trace(Picture picture, SKCanvas canvas, SKPaint paint)
    {
        for (var i = 0; i < Rings.Length; i++)
        {
            // The first ring is the main one and has the full width; the others get half.
            paint.StrokeWidth = i == 0 ? Width : Width / 2;
            var box = new SKRect(X - Rings[i], Y - Rings[i], X + Rings[i], Y + Rings[i]);
            using var arc = new SKPathBuilder();
            // AddArc wants a start and a sweep, whereas Arc holds a start and an end: [30, 90]
            // sweeps 60 degrees.
            arc.AddArc(box, Arc[0], Arc[1] - Arc[0]);
            using var path = arc.Detach();
            canvas.DrawPath(path, paint);
        }
        for (var i = 0; i < Marks; i++)
        {
            var (sin, cos) = MathF.SinCos(i * 2 * MathF.PI / Marks);
            // Mark 0 points right and is long. With 12 marks and Long 3, those at 0, 90, 180 and
            // 270 degrees are long. Long must not be zero when there are marks, for the remainder
            // would throw.
            var isLong = i % Long == 0;
            paint.StrokeWidth = isLong ? Width : Width / 2;
            var to = isLong ? LongTo : To;
            canvas.DrawLine(X + cos * From, Y + sin * From, X + cos * to, Y + sin * to, paint);
        }
    }
}

/// <summary>Lightning from one place to another, with branches.</summary>
public sealed record Bolt : Lines
{
    public float[] From { get; init; } = [0, 0];

    public float[] To { get; init; } = [0, 0];

    /// <summary>Both ends are meant from below the lamp.</summary>
    public bool FromLight { get; init; }

    public float Width { get; init; } = 2;

    /// <summary>
    /// Strike uses picture.Dice throughout, so the bolt's form depends on the order of the draws.
    /// One more or one fewer changes the rest of the bolt and whatever takes from Dice afterwards.
    /// </summary>
    protected override void Trace(Picture picture, SKCanvas canvas, SKPaint paint)
    {
        var aside = FromLight ? picture.Light.X : 0;
        Strike(new(From[0] + aside, From[1]), new(To[0] + aside, To[1]), Width, 0);

        void Strike(SKPoint from, SKPoint to, float width, int depth)
        {
            List<SKPoint> points = [from, to];
            var way = to - from;
            // The sideways play is in proportion to the length: for 100 units it is 17 in the
            // first round, then 8.84, then about 4.6.
            var sway = way.Length * 0.17f;
            // Each round splits every segment in two, so six rounds turn one segment into 64.
            for (var round = 0; round < 6; round++)
            {
                List<SKPoint> finer = [points[0]];
                for (var i = 1; i < points.Count; i++)
                {
                    var step = points[i] - points[i - 1];
                    // Dividing by the step's length makes the perpendicular below a unit vector,
                    // so sway is a distance in units. The lower limit avoids dividing by zero when
                    // two points coincide.
                    var aside = (picture.Dice.Next() - 0.5f) * 2 * sway / Math.Max(step.Length, 0.01f);
                    // The midpoint moves at right angles to its segment; the old ends stay, so the
                    // bolt still starts and ends where it was told to.
                    finer.Add(new((points[i - 1].X + points[i].X) / 2 - step.Y * aside, (points[i - 1].Y + points[i].Y) / 2 + step.X * aside));
                    finer.Add(points[i]);
                }
                points = finer;
                sway *= 0.52f;
            }
            for (var i = 1; i < points.Count; i++)
            {
                var along = (float)i / points.Count;
                // Tapers to about a third of the width at the tip, but never below 0.22. It is set
                // anew for each segment because a branch changes the same paint.
                paint.StrokeWidth = Math.Max(0.22f, width * (1 - along * 0.7f));
                canvas.DrawLine(points[i - 1], points[i], paint);
                // Only the main bolt and its direct branches may branch again, which bounds the
                // recursion. At depth 2 the test ends before a number is drawn.
                if (depth >= 2 || picture.Dice.Next() >= 0.05f) continue;
                var angle = MathF.Atan2(way.Y, way.X) + (picture.Dice.Next() - 0.5f) * 1.8f;
                // Branches are shorter the later they leave the bolt, and their direction spreads
                // around that of the whole strike, not of the local segment.
                var length = way.Length * (0.2f + 0.35f * picture.Dice.Next()) * (1 - along * 0.5f);
                Strike(points[i], new(points[i].X + MathF.Cos(angle) * length, points[i].Y + MathF.Sin(angle) * length), width * 0.45f, depth + 1);
            }
        }
    }
}

/// <summary>A spider's web.</summary>
public sealed record Web : Lines
{
    public float X { get; init; }

    public float Y { get; init; }

    protected override void Trace(Picture picture, SKCanvas canvas, SKPaint paint)
    {
        const int spokes = 13;
        paint.StrokeWidth = 0.5f;
        // Spokes reach 230 units, past the outermost ring at 213.6.
        for (var i = 0; i < spokes; i++) canvas.DrawLine(new(X, Y), At(i, 230), paint);
        paint.StrokeWidth = 0.38f;
        for (var round = 1; round < 13; round++)
        {
            // The gaps widen outwards: the first ring lies at 7.9 units, the second at 17.6, the
            // twelfth at 213.6.
            var radius = round * round * 0.9f + round * 7;
            using var ring = new SKPathBuilder();
            ring.MoveTo(At(0, radius));
            // The control point lies between two spokes at 0.86 of the radius, so the thread sags
            // towards the centre. The last step ends at spoke 13, a full turn from spoke 0, which
            // closes the ring.
            for (var i = 0; i < spokes; i++) ring.QuadTo(At(i + 0.5f, radius * 0.86f), At(i + 1, radius));
            using var path = ring.Detach();
            canvas.DrawPath(path, paint);
        }

        SKPoint At(float spoke, float radius)
        {
            var (sin, cos) = MathF.SinCos(spoke / spokes * 2 * MathF.PI + 0.2f);
            return new(X + cos * radius, Y + sin * radius);
        }
    }
}

/// <summary>Fire, steam or magic: hot in its thick middle, coloured at its thin edge.</summary>
public record Fire : Layer
{
    public IReadOnlyList<Shape> Shapes { get; init; } = [];

    /// <summary>The shapes are meant around the lamp.</summary>
    public bool AtLight { get; init; }

    public Ramp Ramp { get; init; } = "flame";

    public Colour Colour { get; init; } = "#ff6a18";

    /// <summary>How thick it must be to glow white.</summary>
    public float Thick { get; init; } = 5;

    public float Halo { get; init; } = 7;

    public float HaloPower { get; init; } = 0.7f;

    public float Unrest { get; init; } = 0.7f;

    /// <summary>It is cut out as well, to step over the card's frame.</summary>
    public bool Figure { get; init; }

    /// <summary>
    /// Cover gives the shape; its inflated height drives the heat, and two blurs of it drive the
    /// halo. Body, opening for light and halo are then applied in one pass.
    /// </summary>
    public override void Draw(Picture picture)
    {
        var coverage = Cover(picture);
        Plane height = coverage.Inflated(), wide = coverage.Blurred(Halo * picture.Unit), near = coverage.Blurred(Halo * 0.3f * picture.Unit);
        var figure = Figure ? picture.MarkFigure() : null;
        coverage.ForEach((at, u, v) =>
        {
            var cover = coverage.Read(at);
            // Keeps the larger value, so figures marked by earlier layers survive. With Figure
            // off, nothing is written.
            figure?.Write(at, Max(figure.Read(at), cover));
            if (Any(cover > 0.004f))
            {
                // Height is measured against Thick: where it equals Thick in pixels, heat is 0.62
                // + 0.3 = 0.92 before the noise, and at the edge it is 0.3.
                var heat = height.Read(at) * (0.62f / (Thick * picture.Unit)) + 0.3f + (Noise.Clouds(u * (1 / 9f), v * (1 / 9f), 4, picture.Seed + 66) - 0.5f) * Unrest;
                picture.Cover(at, Ramp.At(heat) * Same(1.4f), cover * 0.95f);
                // Fire counts as a source of free light, up to 0.6, so beams drawn later can start
                // from it.
                picture.Open.Write(at, Max(picture.Open.Read(at), cover * 0.6f));
            }
            // Outside the test above, because the blurred halo reaches pixels that the shape
            // itself doesn't cover.
            picture.Shine(at, (Colours)Colour * ((wide.Read(at) * 0.75f + near.Read(at) * 0.5f) * HaloPower));
        });
    }

    /// <summary>
    /// Supplies the shape's coverage in the picture's own layout, since Draw uses one index for
    /// both. Shapes meant around the lamp are moved as copies, which leaves the layer itself
    /// unchanged.
    /// </summary>
    protected virtual Plane Cover(Picture picture) =>
        picture.Stencil(AtLight ? Shapes.Select(shape => shape with { X = shape.X + picture.Light.X, Y = shape.Y + picture.Light.Y }) : Shapes);
}

/// <summary>A tongue of fire along points, its edge torn.</summary>
public sealed record Breath : Fire
{
    /// <summary>Each point is x, y and the width there.</summary>
    public float[][] Points { get; init; } = [];

    public float Tear { get; init; } = 0.75f;

    /// <summary>
    /// Covers the path with closely spaced discs and tears their common edge with noise that
    /// streams along the way from first to last point. Points needs at least two entries, and the
    /// first and last must differ, because their distance is a divisor.
    /// </summary>
    protected override Plane Cover(Picture picture)
    {
        var along = new List<(float X, float Y, float Width)>();
        for (var i = 1; i < Points.Length; i++)
            for (var step = 0; step < 16; step++)
            {
                float[] a = Points[i - 1], b = Points[i];
                // Sixteen discs for each segment, starting at a; b is left to the next segment,
                // whose first disc it is.
                along.Add((Mix(a[0], b[0], step / 16f), Mix(a[1], b[1], step / 16f), Mix(a[2], b[2], step / 16f)));
            }
        float dx = Points[^1][0] - Points[0][0], dy = Points[^1][1] - Points[0][1], length = MathF.Sqrt(dx * dx + dy * dy);
        (dx, dy) = (dx / length, dy / length);
        var cover = picture.Red.Like();
        cover.ForEach((at, u, v) =>
        {
            var inside = Same(-9);
            // 1 at the middle of a disc, 0 at its edge and negative outside; the largest value
            // joins the discs into one shape.
            foreach (var (x, y, width) in along) inside = Max(inside, 1f - Hypot(u - x, v - y) * (1 / width));
            if (!Any(inside > -0.9f)) return;
            // Position along and across the flame's overall direction, so the noise can be
            // stretched lengthwise.
            Wide forward = u * dx + v * dy, aside = v * dx - u * dy;
            var torn = Noise.Ridges(forward * (1 / 34f), aside * (1 / 11f), 4, picture.Seed + 81) + Noise.Clouds(forward * (1 / 22f), aside * 0.125f, 3, picture.Seed + 82) - 0.9f;
            // The return above acts only on a whole group of pixels, so each one is tested again
            // here. The margin down to -0.9 leaves room for noise to push the edge outwards.
            cover.Write(at, Pick(inside > -0.9f, Smooth(0, 0.14f, inside + torn * Tear), Wide.Zero));
        });
        return cover;
    }
}

/// <summary>Beams: the sky's free light, gathered along the way to its source.</summary>
public sealed record Shafts : Layer
{
    private const int Coarse = 4, Samples = 80;

    public float Power { get; init; } = 0.6f;

    public Colour? Colour { get; init; }

    public float Reach { get; init; } = 4;

    /// <summary>
    /// Works on a grid a quarter as fine, since every cell takes 80 samples: first the free light,
    /// then its sum along the way to the lamp, and at last a smooth enlargement onto the picture.
    /// </summary>
    public override void Draw(Picture picture)
    {
        var light = picture.Light;
        var unit = picture.Unit / Coarse;
        int width = picture.Red.Width / Coarse + 1, height = picture.Red.Height / Coarse + 1;
        Plane free = new(width, height, unit), beams = new(width, height, unit);
        for (var y = 0; y < height; y++)
            for (var x = 0; x < width; x++)
            {
                // The grid has one column and row more than the division gives, so the last
                // positions are held inside the picture.
                int px = Math.Min(picture.Red.Width - 1, x * Coarse + 1), py = Math.Min(picture.Red.Height - 1, y * Coarse + 1);
                float dx = x / unit - light.X, dy = y / unit - light.Y;
                // Free light weakens away from the lamp: at 1.3 times its radius it is halved.
                free[x, y] = picture.Open[px, py] / (1 + MathF.Pow(MathF.Sqrt(dx * dx + dy * dy) / (light.Radius * 1.3f), 3));
            }
        float sourceX = light.X * unit, sourceY = light.Y * unit;
        beams.ForEach((at, u, v) =>
        {
            // Each step covers 1/80 of 97% of the way, so a far cell takes longer steps, not more
            // of them.
            Wide x = u * unit, y = v * unit, toX = (sourceX - x) * (0.97f / Samples), toY = (sourceY - y) * (0.97f / Samples), sum = Wide.Zero, px = x, py = y;
            var weight = 1f;
            for (var i = 0; i < Samples; i++)
            {
                var from = Whole(Floor(Clamp(py, 0, height - 1))) * free.Stride + Whole(Clamp(px, 0, width - 1));
                sum += free.Gather(from) * weight;
                // Samples near the cell count most; the last one, close to the lamp, has a weight
                // of about 0.45.
                weight *= 0.99f;
                px += toX;
                py += toY;
            }
            Wide dx = x - sourceX, dy = y - sourceY, far = Hypot(dx, dy) + 1e-4f, cos = dx / far, sin = dy / far;
            // The noise depends only on the direction from the lamp, so the streaks run as
            // straight rays.
            var fan = Noise.Value(cos * 6f + 20f, sin * 6f + 20f, picture.Seed + 8) * (Noise.Value(cos * 17f + 50f, sin * 17f + 50f, picture.Seed + 9) * 0.9f + 0.4f) * 0.9f + 0.55f;
            // At Reach lamp radii from the source this is 1, and the beam is halved.
            var reach = far * (1 / (unit * light.Radius * Reach));
            beams.Write(at, sum * (1f / Samples) * fan / (reach * reach + 1f));
        });
        beams.ExtendEdges();
        Colours colour = Colour ?? light.Colour;
        picture.Red.ForEach((at, u, v) =>
        {
            // Stopping short of the last column and row keeps the right and lower neighbours,
            // which the blend reads, within the grid.
            Wide x = Clamp(u * unit, 0, width - 1.01f), y = Clamp(v * unit, 0, height - 1.01f), left = Floor(x), top = Floor(y);
            var from = Whole(top) * beams.Stride + Whole(left);
            var above = Mix(beams.Gather(from), beams.Gather(from, 1), x - left);
            var below = Mix(beams.Gather(from, beams.Stride), beams.Gather(from, beams.Stride + 1), x - left);
            picture.Shine(at, colour * (Mix(above, below, y - top) * Power));
        });
    }
}

/// <summary>Near things, dark and out of focus.</summary>
public sealed record Near : Layer
{
    public IReadOnlyList<Shape> Shapes { get; init; } = [];

    public Colour Colour { get; init; }

    public float Blur { get; init; } = 1.6f;

    public float Rim { get; init; } = 0.25f;

    public override void Draw(Picture picture)
    {
        var light = picture.Light;
        // The first blur puts the shapes out of focus; the second, softer one serves only to find
        // the direction in which their edges face.
        var cover = picture.Stencil(Shapes).Blurred(Blur * picture.Unit);
        var soft = cover.Blurred(1.5f * picture.Unit);
        // Must follow the blur and come before the loop, which reads the neighbours on all four
        // sides of a pixel, even at the border.
        soft.ExtendEdges();
        cover.ForEach((at, u, v) =>
        {
            var amount = cover.Read(at);
            if (!Any(amount > 0.004f)) return;
            Wide dx = light.X - u, dy = light.Y - v, far = Hypot(dx, dy) + 1f;
            // The fall of coverage, taken in the direction of the lamp: an edge that faces it gets
            // a rim, one that faces away is clamped to none. Multiplying by Unit makes up for the
            // gentler change between pixels at a larger scale.
            var edge = Clamp(((soft.Read(at - 1) - soft.Read(at + 1)) * dx + (soft.Read(at - soft.Stride) - soft.Read(at + soft.Stride)) * dy) / far * (picture.Unit * 4)) * Rim;
            picture.Cover(at, (Colours)Colour + (Colours)light.Colour * edge, amount * 0.96f);
        });
    }
}
