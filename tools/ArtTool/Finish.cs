/*
 * Turns the linear light of a rendered Picture into finished screen colours, in passes that change
 * its colour planes in place or replace them. Paint, Polish, PaintCutOut and CutOut each choose
 * the passes for one kind of image. Their order matters: bloom and the removal of the background
 * work on linear light and precede Develop, while brushing, sharpening and grading expect its
 * values from 0 to 1. Before runs the tone curve backwards, for callers that know which colour
 * they want to see.
 */
namespace Art;

/// <summary>The post-processing that makes a rendered image look painted.</summary>
public sealed record Finish
{
    /// <summary>
    /// Before has the default 0.8 built in, so its answers match only a Finish that keeps this
    /// value.
    /// </summary>
    public float Exposure { get; init; } = 0.8f;

    public float Bloom { get; init; } = 0.35f;

    /// <summary>The radius of the brush filter, in units.</summary>
    public float Brush { get; init; } = 1.15f;

    /// <summary>
    /// The share of the brushed colour in the result; the rest is the unbrushed pixel.
    /// </summary>
    public float Painted { get; init; } = 0.85f;

    public float Sharpness { get; init; } = 0.7f;

    public IReadOnlyList<Sparks> Sparks { get; init; } = [];

    public Colour Shadows { get; init; } = "#0a1030";

    public float Vignette { get; init; } = 0.55f;

    public float Contrast { get; init; } = 1.1f;

    public float Saturation { get; init; } = 1.1f;

    public float Grain { get; init; } = 0.02f;

    public float Paper { get; init; } = 0.035f;

    /// <summary>Applies every post-processing step to a scene with a sky and a light.</summary>
    public void Paint(Picture picture)
    {
        // Has to see the light before Develop squeezes it below 1, because the brightness of
        // highlights is lost afterwards.
        AddBloom(picture);
        Develop(picture);
        BrushOver(picture);
        Sharpen(picture);
        // Sparks come after the brush and the sharpening, which would smear or harden them, but
        // before the grading, so that they share its tint, vignette and grain.
        foreach (var sparks in Sparks)
            sparks.Draw(picture);
        Grade(picture);
    }

    /// <summary>Applies only the steps that lacquer and metal need.</summary>
    public void Polish(Picture picture)
    {
        Develop(picture);
        foreach (var sparks in Sparks)
            sparks.Draw(picture);
        Grade(picture);
    }

    /// <summary>Applies the painting steps to a figure on a transparent background.</summary>
    public void PaintCutOut(Picture picture)
    {
        // The tone curve is not linear, so an edge pixel must get its full colour back before
        // Develop, or it would come out with the wrong shade.
        RemoveGround(picture);
        Develop(picture);
        BrushOver(picture);
        Sharpen(picture);
        Grade(picture);
    }

    /// <summary>Finishes a UI sprite on a transparent background.</summary>
    public void CutOut(Picture picture)
    {
        RemoveGround(picture);
        Develop(picture);
        picture.Red.ForEach(at =>
        {
            var colour = picture.At(at);
            picture.Set(at, new(Firm(colour.Red), Firm(colour.Green), Firm(colour.Blue)));
        });
    }

    /// <summary>Un-premultiplies the colours by their coverage.</summary>
    private static void RemoveGround(Picture picture) =>
        picture.Red.ForEach(at =>
        {
            // Open holds the uncovered share. With Open at 0.75 the cover is 0.25, and a stored
            // 0.1 becomes 0.4. Pixels with almost no cover keep their colour, which avoids a
            // division by zero.
            var cover = 1f - picture.Open.Read(at);
            picture.Set(at, picture.At(at) * Pick(cover > 0.002f, 1f / cover, Wide.One));
        });

    private void AddBloom(Picture picture)
    {
        const float threshold = 0.8f;
        Plane[] planes = [picture.Red, picture.Green, picture.Blue];
        var hot = Array.ConvertAll(planes, plane => plane.Like());
        picture.Red.ForEach(at =>
        {
            var strongest = Max(Max(picture.Red.Read(at), picture.Green.Read(at)), picture.Blue.Read(at));
            // The part of the light that glows: a strongest channel of 1.6 gives (1.6 - 0.8) / 1.6
            // = 0.5. All three channels are scaled by the same part, which keeps the hue unless
            // the cap of 5 below cuts a very bright channel.
            var part = Pick(strongest > threshold, (strongest - threshold) / strongest, Wide.Zero);
            for (var i = 0; i < 3; i++)
                hot[i].Write(at, Min(Same(5), planes[i].Read(at)) * part);
        });
        for (var i = 0; i < 3; i++)
        {
            Plane plane = planes[i],
                near = hot[i].Blurred(2 * picture.Unit),
                wide = hot[i].Blurred(10 * picture.Unit);
            plane.ForEach(at => plane.Write(at, plane.Read(at) + (near.Read(at) * 0.6f + wide.Read(at) * 0.7f) * Bloom));
        }
    }

    /// <summary>Returns the linear colour that tone mapping turns into the given one.</summary>
    public static Colour Before(Colour shown)
    {
        var screen = shown.OnScreen();
        return new(Light(screen.Red), Light(screen.Green), Light(screen.Blue));

        static float Light(float wanted)
        {
            // Halves the range 0 to 8 until about 0.0000005 is left, which works because the curve
            // never falls. The curve includes Firm, so the answer suits CutOut and not the grading
            // of the other finishes.
            float low = 0;
            float high = 8;
            for (var round = 0; round < 24; round++)
            {
                var middle = (low + high) / 2;
                // Same fills every lane with one value, so the first lane is enough.
                if (Firm(Film(Same(middle * 0.8f)))[0] < wanted)
                    low = middle;
                else
                    high = middle;
            }
            return high;
        }
    }

    /// <summary>Tone-maps unbounded light to the range 0 to 1 with a film curve.</summary>
    public void Develop(Picture picture)
    {
        foreach (var plane in (ReadOnlySpan<Plane>)[picture.Red, picture.Green, picture.Blue])
            plane.ForEach(at => plane.Write(at, Film(Max(plane.Read(at), Wide.Zero) * Exposure)));
    }

    private static Wide Film(Wide light)
    {
        // Compresses the light, then applies the sRGB transfer curve, which is linear near black.
        // Light of 1 becomes about 0.80 and then about 0.91 on screen.
        var film = Clamp(light * (light * 2.51f + 0.03f) / (light * (light * 2.43f + 0.59f) + 0.14f));
        return Pick(film < 0.0031308f, film * 12.92f, Power(film, 1 / 2.4f) * 1.055f - 0.055f);
    }

    /// <summary>
    /// Adds a little contrast around 0.4, which stays put: 0.5 becomes 0.508, while values below
    /// about 0.03 become 0 and those above about 0.956 become 1.
    /// </summary>
    private static Wide Firm(Wide value) => Clamp((value - 0.4f) * 1.08f + 0.4f);

    /// <summary>A Kuwahara filter: each pixel takes the colour of the most uniform of eight sectors around it.</summary>
    private void BrushOver(Picture picture)
    {
        var radius = (int)MathF.Round(Brush * picture.Unit);
        if (radius < 1)
            return;
        Plane red = picture.Red,
            green = picture.Green,
            blue = picture.Blue;
        // Sorts the offsets within the radius into eight wedges. The added angle centres wedge 0
        // on the positive x axis: offset (1, 0) gives 8.5, cut to 8, modulo 8 is 0. The centre
        // pixel is left out because it starts each wedge's sum. The extra 1 in the limit lets a
        // radius of 1 reach the diagonals, so that no wedge is empty.
        var bySector = Enumerable.Range(0, 8).Select(_ => new List<(int X, int Y, float Weight)>()).ToArray();
        for (var y = -radius; y <= radius; y++)
        for (var x = -radius; x <= radius; x++)
            if (x * x + y * y is > 0 and var square && square <= radius * radius + 1)
                bySector[(int)((MathF.Atan2(y, x) + MathF.PI * 17 / 8) / (MathF.PI / 4)) % 8]
                    .Add((x, y, MathF.Exp(-square / (radius * radius * 0.5f))));
        // Must precede the loop, because groups of eight pixels at the sides read up to seven
        // pixels beyond the row.
        foreach (var plane in (ReadOnlySpan<Plane>)[red, green, blue])
            plane.ExtendEdges(4);
        // The results go to new planes, since later pixels still need their unbrushed neighbours.
        Plane newRed = red.Like(),
            newGreen = green.Like(),
            newBlue = blue.Like();
        int width = red.Width;
        int height = red.Height;
        for (var y = 0; y < height; y++)
        {
            for (var x = 0; x < width; x += 8)
            {
                var at = red.At(x, y);
                Wide r0 = red.Read(at),
                    g0 = green.Read(at),
                    b0 = blue.Read(at),
                    l0 = r0 * r0 + g0 * g0 + b0 * b0;
                Wide sumR = default,
                    sumG = default,
                    sumB = default,
                    total = default;
                foreach (var sector in bySector)
                {
                    Wide r = r0,
                        g = g0,
                        b = b0,
                        l = l0;
                    var weight = 1f;
                    foreach (var (dx, dy, share) in sector)
                    {
                        var from = red.At(Math.Clamp(x + dx, -7, width - 1), Math.Clamp(y + dy, 0, height - 1));
                        Wide tr = red.Read(from),
                            tg = green.Read(from),
                            tb = blue.Read(from);
                        r += tr * share;
                        g += tg * share;
                        b += tb * share;
                        l += (tr * tr + tg * tg + tb * tb) * share;
                        weight += share;
                    }
                    r *= 1 / weight;
                    g *= 1 / weight;
                    b *= 1 / weight;
                    // The variance of the wedge over all three channels: the mean of the squares
                    // less the square of the mean. Max removes small negative results of rounding.
                    var unrest = Max(Wide.Zero, l * (1 / weight) - (r * r + g * g + b * b)) * 700f;
                    unrest *= unrest;
                    // Blends the wedges by calmness instead of picking one, which avoids hard
                    // jumps. A variance of 0 weighs about 50; 0.01 gives 7, then 49, then 2401,
                    // and weighs about 0.0004. The small constant prevents a division by zero.
                    var calm = 1f / (unrest * unrest + 0.020001f);
                    sumR += r * calm;
                    sumG += g * calm;
                    sumB += b * calm;
                    total += calm;
                }
                newRed.Write(at, Mix(r0, sumR / total, Same(Painted)));
                newGreen.Write(at, Mix(g0, sumG / total, Same(Painted)));
                newBlue.Write(at, Mix(b0, sumB / total, Same(Painted)));
            }
        }
        picture.Replace(newRed, newGreen, newBlue);
    }

    private void Sharpen(Picture picture)
    {
        foreach (var plane in (ReadOnlySpan<Plane>)[picture.Red, picture.Green, picture.Blue])
        {
            // The blurred copy is made before the plane is overwritten. A pixel of 0.6 in
            // surroundings of 0.5 moves away from them to 0.6 + 0.1 * 0.7 = 0.67.
            var soft = plane.Blurred(0.55f * picture.Unit);
            plane.ForEach(at => plane.Write(at, Clamp(plane.Read(at) + (plane.Read(at) - soft.Read(at)) * Sharpness)));
        }
    }

    private void Grade(Picture picture)
    {
        // The picture holds screen values by now, so the tint is converted to them too.
        var tint = (WideColour)Shadows.OnScreen();
        picture.Red.ForEach(
            (at, u, v) =>
            {
                var colour = picture.At(at);
                var grey = colour.Red * 0.3f + colour.Green * 0.59f + colour.Blue * 0.11f;
                // Black receives half of the tint, and from a grey of 0.3 upwards there is none.
                colour = WideColour.Mix(new(grey, grey, grey), colour, Same(Saturation)) + tint * ((1f - Smooth(0, 0.3f, grey)) * 0.5f);
                // The vignette's centre lies at 40 percent of the height, and nothing within 0.3
                // of it is darkened.
                var corner =
                    1f
                    - Smooth(0.3f, 0.82f, Hypot((u * (1 / picture.Width) - 0.5f) * 1.05f, (v * (1 / picture.Height) - 0.4f) * 0.95f))
                        * Vignette;
                // The grain is hashed from pixel indices, while the paper is sampled in units and
                // so keeps its size in the picture at any resolution.
                WholeWide x = Whole(u * picture.Unit + 0.5f),
                    y = Whole(v * picture.Unit + 0.5f);
                var grain =
                    (Noise.Hash(x, y, 5) + Noise.Hash(x, y, 6) - 1f) * Grain
                    + (Noise.Clouds(u * (1 / 1.2f), v * (1 / 1.2f), 2, 9) - 0.5f) * Paper;
                picture.Set(at, new(Graded(colour.Red), Graded(colour.Green), Graded(colour.Blue)));

                // Grain is added after the vignette so that dark corners keep its full strength,
                // and the clamp comes last because contrast and grain can both leave the range.
                Wide Graded(Wide value) => Clamp(((value - 0.4f) * Contrast + 0.4f) * corner + grain);
            }
        );
    }
}
