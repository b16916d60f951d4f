/*
 * Builds a landscape from layers that each paint over what is already in the picture. Ridge,
 * Ground, Mist and Shade work out a colour and an amount for each pixel, while Water reads the
 * finished rows above its surface and mirrors them. The order of the layers therefore matters:
 * water reflects only what was drawn before it. Ridge and Water also lower picture.Open, the plane
 * that records how free the light's way is, so that layers which read it later see the land as an
 * obstacle.
 */
using System.Runtime.Intrinsics;

namespace Art;

/// <summary>
/// A line of hills or peaks. Each has a lit and a shaded face, which waver downwards; the foot dissolves in haze.
/// </summary>
public sealed record Ridge : Layer
{
    public enum Form
    {
        Jagged,
        Soft,
        Mesa,
    }

    public Form Kind { get; init; }

    public float Y { get; init; }

    public float Height { get; init; }

    /// <summary>How wide a hill is.</summary>
    public float Scale { get; init; } = 50;

    /// <summary>How much higher the land is at the sides than at <see cref="ValleyX"/>.</summary>
    public float Valley { get; init; }

    public float? ValleyX { get; init; }

    public Colour Colour { get; init; }

    public Colour? Lit { get; init; }

    public Colour? Snow { get; init; }

    public float Haze { get; init; }

    public float Mist { get; init; } = 0.35f;

    public float? MistHeight { get; init; }

    public float Relief { get; init; } = 0.9f;

    public int Seed { get; init; }

    public override void Draw(Picture picture)
    {
        // Seed sets ridges of one picture apart; without it, two of the same Kind and Scale would
        // share an outline.
        int seed = picture.Seed * 13 + Seed * 101, width = picture.Red.Width;
        var unit = picture.Unit;
        var light = picture.Light;
        // The outline, some way past both sides, because a face looks along it for its slope.
        var beyond = (int)(64 * unit) / 8 * 8;
        var outline = new float[width + 2 * beyond + 16];
        // Heights are computed eight at a time, and entry number beyond belongs to picture column
        // 0. The last few entries may stay unwritten, which is why Read stops at Length - 9.
        for (var i = 0; i < outline.Length - 8; i += 8) Outline((Steps + (i - beyond)) * (1 / unit), seed, picture.Width).CopyTo(outline, i);
        // The smallest y is the highest peak within the picture; no row above it can hold land.
        var top = outline.AsSpan(beyond, width).ToArray().Min();

        picture.Red.ForEach((at, u, v) =>
        {
            var from = Read(u);
            // Coverage rises from 0 to 1 over one pixel below the outline, which smooths its edge.
            var amount = Clamp((v - from) * unit);
            if (!Any(amount > 0f)) return;
            var deep = Max(v - from, Wide.Zero);
            var waver = Noise.Clouds(u * (1 / 13f), v * (1 / 15f), 4, seed + 5) - 0.5f;
            // The shift sideways grows with depth, so the border between lit and shaded faces
            // starts at the peak and wanders further down. Its limit of 60 goes with the 64 units
            // of outline kept past each side.
            var along = u + waver * Min(deep * 1.5f + 2f, Same(60));
            var step = deep * 0.08f + 1.6f;
            // y grows downwards, so a positive difference means land that falls to the right. The
            // sign flips to the right of the lamp, which makes positive mean facing the light on
            // both sides.
            var slope = (Read(along + step) - Read(along - step)) / (step * 2f) * Pick(u < light.X, Wide.One, -Wide.One);
            var lit = Smooth(-0.25f, 0.75f, slope + waver * 1.1f) * (Noise.Clouds(u * 0.2f, v * (1 / 9f), 4, seed + 8) * 0.9f + 0.55f);
            // Light fades with depth: with Height 40 the divisor is 110, so it starts to weaken at
            // 11 units and is gone at 121.
            lit *= Clamp(1.1f - deep * (1 / (Height * 2 + 30)));
            var colour = Colours.Mix(Colour, Lit ?? Colour, Clamp(lit) * Relief);
            // With Height 50, snow is full down to 6 units below the outline and gone at 16; waver
            // makes that border ragged.
            if (Snow is { } snow) colour = Colours.Mix(colour, (Colours)snow * (lit * 0.9f + 0.3f), Smooth(Height * 0.32f, Height * 0.12f, deep + waver * (Height * 0.7f)));
            var haze = Clamp(Smooth(0, MistHeight ?? Height * 1.1f, deep) * Mist + Haze);
            picture.Cover(at, Colours.Mix(colour, (Colours)picture.Haze * picture.Reach(u, v), haze), amount);
            // Solid land without haze closes the way for light entirely; at haze 1 it still leaves
            // 0.35 of it.
            picture.Open.Write(at, picture.Open.Read(at) * (1f - amount * (1f - haze * 0.35f)));
        }, (int)(top * unit));

        Wide Read(Wide u)
        {
            // The added half rounds to the nearest column, and the clamp holds far sideways
            // readings within the written part of the outline.
            var place = Whole(Clamp(u * unit + (beyond + 0.5f), 0, outline.Length - 9));
            Span<float> found = stackalloc float[8];
            for (var i = 0; i < 8; i++) found[i] = outline[place[i]];
            return Vector256.Create<float>(found);
        }
    }

    /// <summary>
    /// Gives the y of the land's upper edge, so higher land has a smaller result. The noise height
    /// is scaled by Height, and the sides are raised on top of that.
    /// </summary>
    private Wide Outline(Wide u, int seed, float width)
    {
        var x = u * (1 / Scale);
        var height = Kind switch
        {
            Form.Soft => Noise.Clouds(x, Same(3), 4, seed),
            Form.Mesa => Smooth(0.42f, 0.5f, Noise.Value(x, Same(3), seed)) * 0.62f + Smooth(0.5f, 0.56f, Noise.Value(x * 1.7f + 5f, Same(3), seed + 3)) * 0.3f + Noise.Jagged(u * (1 / 9f), seed, 4) * 0.1f,
            _ => Power(Noise.Jagged(x, seed), 1.25f),
        };
        // With the valley in the middle, the picture's sides rise by exactly Valley; off centre,
        // the farther side rises by more.
        var sides = Valley == 0 ? Wide.Zero : Power(Abs(u - (ValleyX ?? width / 2)) * (2 / width), 1.3f) * Valley;
        return Y - height * Height - sides;
    }
}

/// <summary>A floor that runs away towards the horizon.</summary>
public sealed record Ground : Layer
{
    public enum Form
    {
        Rough,
        Tile,
        Grass,
    }

    private const float Near = 2;

    public Form Kind { get; init; }

    public float Y { get; init; }

    public Colour Colour { get; init; }

    public Colour Lit { get; init; }

    public float Haze { get; init; } = 0.5f;

    public float HazeHeight { get; init; } = 22;

    public float Scale { get; init; } = 1;

    public override void Draw(Picture picture)
    {
        var light = picture.Light;
        var seed = picture.Seed;
        picture.Red.ForEach((at, u, v) =>
        {
            var down = Max(v - (Y - Near), Same(0.05f));
            // Noise shifts the threshold, which makes the far edge uneven instead of a straight
            // line.
            var edge = Clamp((down - Near) * (1 / 3f) - Noise.Clouds(u * (1 / 16f), Same(2), 3, seed + 71) * 1.2f + 0.6f);
            if (!Any(edge > 0f)) return;
            // Perspective: 60 units down gives 1, 6 units down gives 10, so the pattern shrinks
            // towards the horizon.
            var far = 60f / down;
            Wide x = (u - picture.Width / 2) * far * (Scale / 22), z = far * (2.2f * Scale) + 9f;
            // The second height is taken a little towards the lamp, and the step grows with
            // distance as the floor coordinates do.
            var aside = Pick(u < light.X, Same(0.05f), Same(-0.05f)) * far * 0.5f;
            var lit = Clamp((Relief(x, z, seed) - Relief(x + aside, z + far * 0.06f, seed)) * 3.4f / (far * 0.2f + 1f) + 0.35f);
            var distance = Hypot((u - light.X) * 0.7f, v - Y) * (1 / (light.Radius * 2.6f));
            var colour = Colours.Mix(Colour, Lit, lit * (0.65f / (distance * distance + 1f) + 0.35f));
            // Haze is strongest at the horizon and falls by a factor of e every HazeHeight units:
            // 0.5 there becomes about 0.18 after 22 units.
            var haze = Clamp(Exp((down - Near) * (-1 / HazeHeight)) * Haze);
            picture.Block(at, Colours.Mix(colour, (Colours)picture.Haze * picture.Reach(u, v), haze), edge);
        }, (int)((Y - Near) * picture.Unit));
    }

    private Wide Relief(Wide x, Wide z, int seed) => Kind switch
    {
        Form.Tile => Noise.Clouds(x * 1.5f, z * 1.5f, 4, seed + 70) * 0.35f - Smooth(0.09f, 0, Min(ToJoint(x), ToJoint(z)) * 2f) * 0.5f,
        Form.Grass => Noise.Clouds(x * 7f, z * 1.2f, 4, seed + 70),
        _ => Noise.Ridges(x * 0.9f, z * 0.9f, 5, seed + 70),
    };

    private static Wide ToJoint(Wide value) => Abs(value * 0.5f - Round(value * 0.5f));
}

/// <summary>Still water: the picture above it, mirrored and broken by ripples.</summary>
public sealed record Water : Layer
{
    public float Y { get; init; }

    public Colour Tint { get; init; }

    public float Mirror { get; init; } = 0.78f;

    public override void Draw(Picture picture)
    {
        // Copies of the picture as the earlier layers left it, to be sampled for the reflection.
        Plane red = picture.Red.Copy(), green = picture.Green.Copy(), blue = picture.Blue.Copy();
        var unit = picture.Unit;
        var light = picture.Light;
        var surface = (int)MathF.Round(Y * unit);
        var seed = picture.Seed;
        picture.Red.ForEach((at, u, v) =>
        {
            // Measured from the rounded row rather than from Y, so depth starts at zero on the
            // first row of water.
            var deep = v - surface / unit;
            var far = 1f / (deep * 0.05f + 1f);
            var wave = Noise.Clouds(u * far * 0.03f + 3f, deep * far * 0.9f, 4, seed + 50) - 0.5f;
            var ripple = Noise.Clouds(u * far * 0.09f, deep * far * 1.6f, 3, seed + 51) - 0.5f;
            // The reflection is squeezed to 0.9: 40 units below a surface at row 200, with unit 1,
            // the source is row 164. Waves displace it by only 12% at the shore and in full from
            // 35 units down. The clamp keeps the source above the water.
            var fromY = Whole(Clamp(surface - deep * (unit * 0.9f) + (wave * 26f + ripple * 8f) * unit * Min(deep * (1 / 40f) + 0.12f, Wide.One) + 0.5f, 0, surface - 1));
            var fromX = Whole(Clamp(u * unit + ripple * (9 * unit) * Min(deep * 0.02f, Wide.One) + 0.5f, 0, red.Width - 1));
            var from = fromY * red.Stride + fromX;
            var mirrored = new Colours(red.Gather(from), green.Gather(from), blue.Gather(from)) * Same(Mirror);
            // Glints need a strong ripple, grow in over the first 10 units and stay in a column
            // below the lamp.
            var glint = Smooth(0.62f, 0.8f, ripple + 0.5f) * Smooth(0, 10, deep) * Exp(Abs(u - light.X) * (-1 / (light.Radius * 1.3f))) * 0.12f;
            picture.Set(at, Colours.Mix(mirrored, Tint, Clamp(deep * (1 / 150f) + 0.1f)) + (Colours)light.Colour * glint);
            picture.Open.Write(at, picture.Open.Read(at) * 0.4f);
        }, surface);
    }
}

/// <summary>A bank of mist, thickest at its height.</summary>
public sealed record Mist : Layer
{
    public float Y { get; init; }

    public float Height { get; init; }

    public Colour Colour { get; init; }

    public float Amount { get; init; } = 0.5f;

    /// <summary>It does not thin out again below.</summary>
    public bool Deep { get; init; }

    public override void Draw(Picture picture) => picture.Red.ForEach((at, u, v) =>
    {
        // With Y 100 and Height 20, mist begins at 80, is full at 100 and, unless Deep, is gone at
        // 126.
        var band = Smooth(Y - Height, Y, v);
        if (!Deep) band *= Smooth(Y + Height * 1.3f, Y, v);
        if (!Any(band > 0f)) return;
        var seed = picture.Seed;
        // One noise shifts the other sideways, which bends the wisps out of their regular shape.
        var wisps = Smooth(0.3f, 0.72f, Noise.Clouds(u * (1 / 44f) + Noise.Clouds(u * (1 / 30f), v * (1 / 14f), 2, seed + 3), v * (1 / 16f), 5, seed + 60));
        // Fills the gaps between wisps as the band thickens: at full band the thinnest place still
        // has 0.7.
        if (Deep) wisps = Mix(wisps, Wide.One, band * 0.7f);
        picture.Cover(at, (Colours)Colour * picture.Reach(u, v), Clamp(band * wisps * Amount));
    }, (int)((Y - Height) * picture.Unit));
}

/// <summary>The soft shadow that a standing thing has on the ground.</summary>
public sealed record Shade : Layer
{
    public float X { get; init; }

    public float Y { get; init; }

    public float Width { get; init; }

    public float Height { get; init; }

    public float Amount { get; init; } = 0.6f;

    public override void Draw(Picture picture) => picture.Red.ForEach((at, u, v) =>
    {
        Wide x = (u - X) * (1 / Width), y = (v - Y) * (1 / Height);
        // At the ends of the axes, Width or Height from the centre, exp(-1.6) leaves about a fifth
        // of Amount.
        picture.Cover(at, Colour.Black, Exp((x * x + y * y) * -1.6f) * Amount);
    }, (int)((Y - 3 * Height) * picture.Unit));
}
