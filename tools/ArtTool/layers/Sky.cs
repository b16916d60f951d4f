namespace Art;

/// <summary>Three colours from top to horizon, clouds that the light shines into, stars, and the sun or moon itself.</summary>
public sealed record Sky : Layer
{
    public Colour Top { get; init; }

    public Colour Middle { get; init; }

    public Colour Low { get; init; }

    public float Horizon { get; init; } = 242;

    public float Clouds { get; init; } = 0.5f;

    public float CloudSize { get; init; } = 70;

    public Colour? DarkCloud { get; init; }

    public Colour? BrightCloud { get; init; }

    /// <summary>How far the light reaches into the clouds, in its own radii.</summary>
    public float CloudReach { get; init; } = 3.6f;

    public float Stars { get; init; }

    public Colour? Haze { get; init; }

    public float Ambient { get; init; } = 0.3f;

    public override void Draw(Picture picture)
    {
        var light = picture.Light;
        picture.Haze = Haze ?? Low;
        picture.Ambient = Ambient;
        WideColour dark = DarkCloud ?? Top,
            bright = BrightCloud ?? light.Colour,
            shine = light.Colour;
        var seed = picture.Seed;
        picture.Red.ForEach(
            (at, u, v) =>
            {
                var t = Clamp(v * (1 / Horizon));
                var colour = WideColour.Mix(WideColour.Mix(Top, Middle, Smooth(0, 0.6f, t)), Low, Smooth(0.6f, 1, t));
                colour *= picture.Reach(u, v) * (1f - Smooth(Horizon, Horizon + 60, v) * 0.6f);
                Wide dx = u - light.X,
                    dy = v - light.Y,
                    r = Hypot(dx, dy);
                var halo =
                    (0.34f / (Power(r * (1 / (light.Radius * 1.2f)), 2.6f) + 1f) + Exp(r * (-1 / (light.Radius * 3.2f))) * 0.05f)
                    * light.Power;
                var density = Wide.Zero;
                if (Clouds > 0)
                {
                    Wide cu = u * (1 / CloudSize),
                        cv = v * (1 / CloudSize);
                    var warpX = Noise.Clouds(cu * 0.9f + 3f, cv * 1.5f, 3, seed + 5) - 0.5f;
                    var warpY = Noise.Clouds(cu * 0.9f + 9f, cv * 1.5f + 4f, 3, seed + 9) - 0.5f;
                    Wide x = cu + warpX * 0.8f,
                        y = cv * 1.9f + warpY * 0.8f;
                    // A cloud is bright where it is thicker than a step nearer to the light.
                    var near = 1f / (r + 8f);
                    var here = Thickness(x, y, 7);
                    var lit = Clamp((here - Thickness(x - dx * near * 0.16f, y - dy * near * 0.3f, 6)) * 6f + 0.22f);
                    density = Smooth(0.66f - Clouds * 0.32f, 0.88f - Clouds * 0.26f, here);
                    var reach = r * (1 / (light.Radius * CloudReach));
                    var cloud = WideColour.Mix(
                        WideColour.Mix(dark, colour, Same(0.3f)),
                        bright,
                        Clamp(lit * (0.8f / (reach * reach + 1f) + 0.1f))
                    );
                    colour = WideColour.Mix(colour, cloud, density * 0.92f);
                }
                colour += shine * (halo * (1f - density * 0.6f));
                if (Stars > 0)
                {
                    var star = Pick(density < 0.4f, Star(u, v, seed) * (1f - density * 2.5f), Wide.Zero);
                    colour += new WideColour(star, star, star * 1.1f);
                }
                picture.Set(at, colour);

                Wide Thickness(Wide x, Wide y, int octaves) =>
                    Noise.Clouds(x, y, octaves, seed) * 0.72f + (1f - Noise.Ridges(x * 1.3f, y * 1.3f, 4, seed + 6)) * 0.28f;
            }
        );
        if (light.Disc != Disc.None)
            DrawDisc(picture, light);
    }

    private Wide Star(Wide u, Wide v, int seed)
    {
        const float spacing = 7;
        WholeWide x = Whole(Floor(u * (1 / spacing))),
            y = Whole(Floor(v * (1 / spacing)));
        var size = Noise.Hash(x, y, 8);
        size = size * size * size * size * size * 0.9f + 0.22f;
        var dx = u - (Real(x) + 0.2f + Noise.Hash(x, y, 3) * 0.6f) * spacing;
        var dy = v - (Real(y) + 0.2f + Noise.Hash(x, y, 4) * 0.6f) * spacing;
        var glow = Exp(-(dx * dx + dy * dy) / (size * size)) * (size * 1.5f + 0.25f);
        return Pick(Noise.Hash(x, y, seed + 77) > Stars * 0.5f, Wide.Zero, glow);
    }

    private static void DrawDisc(Picture picture, Light light) =>
        picture.Red.ForEach(
            (at, x, y) =>
            {
                Wide u = (x - light.X) * (1 / light.Radius),
                    v = (y - light.Y) * (1 / light.Radius),
                    r = Hypot(u, v);
                var inside = Smooth(1.012f, 0.988f, r);
                if (!Any(inside > 0f))
                    return;
                WideColour colour = light.Colour;
                var seed = picture.Seed;
                switch (light.Disc)
                {
                    case Disc.Moon:
                        var ball = Sqrt(Max(1f - r * r, Wide.Zero));
                        var seas = Noise.Clouds(u * 1.7f / (ball * 0.4f + 0.6f) + 4f, v * 1.7f / (ball * 0.4f + 0.6f), 6, seed + 3);
                        var crater = Noise.Cells(u * 3.2f / (ball * 0.5f + 0.5f), v * 3.2f / (ball * 0.5f + 0.5f), seed + 4).Nearest;
                        var bright =
                            (
                                Smooth(0.34f, 0.62f, seas) * 0.62f
                                + Smooth(0.32f, 0.2f, crater) * 0.14f
                                - Smooth(0.2f, 0.05f, crater) * 0.1f
                                + 0.3f
                            ) * (ball * 0.55f + 0.45f);
                        picture.Cover(at, colour * (bright * 0.95f), inside);
                        break;
                    case Disc.Eclipse:
                        picture.Cover(at, new Colour(0.001f, 0.001f, 0.003f), inside);
                        picture.Shine(at, colour * (Smooth(0.9f, 1, r) * 1.6f * inside));
                        picture.Open.Write(at, Pick(inside > 0f, Smooth(0.93f, 1, r) * 0.6f, picture.Open.Read(at)));
                        break;
                    default:
                        var fire = Noise.Clouds(u * 3f, v * 3f, 3, seed) * 0.35f + 0.75f;
                        picture.Cover(at, colour * (fire * 0.95f) + new Colour(0.1f, 0.07f, 0.04f), inside);
                        break;
                }
            }
        );
}
