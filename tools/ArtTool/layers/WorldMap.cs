namespace Art;

/// <summary>The world as a relief map in a lacquer sea, with a gold coastline.</summary>
public sealed record WorldMap : Layer
{
    private const float ShallowsWidth = 40;

    private static readonly Ramp Sea = "#04081A #0A1C38 #124058 #247884";

    /// <summary>The lands of the orders. Ground takes the colour and the mountains of the nearest.</summary>
    public IReadOnlyList<Land> Lands { get; init; } = [];

    /// <summary>Extra land that belongs to no order: the x, y and radius of each patch.</summary>
    public float[][] Islands { get; init; } = [];

    public IReadOnlyList<Shape> Rivers { get; init; } = [];

    /// <summary>Lines that are engraved into the sea.</summary>
    public IReadOnlyList<Shape> Engraving { get; init; } = [];

    public override void Draw(Picture picture)
    {
        var ground = picture.Red.Like();
        var height = ground.Like();
        ground.ForEach(
            (at, u, v) =>
            {
                var (x, y) = Warp(u, v);
                var inland = Inland(x, y) + (Noise.Clouds(u * (1 / 9f), v * (1 / 9f), 3, 5) - 0.5f) * 0.12f;
                var peaks = Power(Noise.Ridges(u * (1 / 21f) + x * (1 / 90f), v * (1 / 19f) + y * (1 / 90f), 5, 12), 1.5f);
                var mountains = Blend(x, y, land => Colour.White * land.Mountains).Red * Smooth(0.02f, 0.6f, inland) * peaks;
                var cover = Smooth(-0.006f, 0.006f, inland);
                ground.Write(at, cover);
                height.Write(
                    at,
                    cover * (Smooth(0, 0.05f, inland) * 2.6f + mountains * 1.15f + Noise.Clouds(u * 0.2f, v * 0.2f, 3, 2) * 0.7f)
                );
            }
        );
        PaintSea(picture, ground);
        PaintGround(picture, ground, height);

        var soft = ground.Blurred(0.6f * picture.Unit);
        var coast = ground.Like();
        coast.ForEach(at => coast.Write(at, Smooth(0.42f, 0.3f, Abs(soft.Read(at) - 0.5f))));
        (Carving.Gilt with { Coverage = coast, Depth = 2, Shadow = 0.4f, ShadowSize = 0.6f, Gain = 0.8f }).Draw(picture);
    }

    private static (Wide X, Wide Y) Warp(Wide u, Wide v) =>
        (
            u + (Noise.Clouds(u * (1 / 34f), v * (1 / 34f), 5, 3) - 0.5f) * 62f,
            v + (Noise.Clouds(u * (1 / 34f), v * (1 / 34f), 5, 8) - 0.5f) * 54f
        );

    /// <summary>How much of the lamp's light reaches a place: the map is dark at its edges.</summary>
    private static Wide Lamp(Picture picture, Wide u, Wide v) =>
        0.85f / (Power(Hypot((u - picture.Width / 2) * 0.8f, v - picture.Height * 0.44f) * (1 / 190f), 4) + 1f) + 0.3f;

    /// <summary>The distance from the coast in steps of 50 units; negative at sea.</summary>
    private Wide Inland(Wide x, Wide y)
    {
        var inland = Same(-9);
        foreach (var patch in Islands.Concat(Lands.Select(land => new[] { land.X, land.Y, land.Radius })))
            inland = Max(inland, (patch[2] - Hypot(x - patch[0], (y - patch[1]) * 1.14f)) * (1 / 50f));
        return inland;
    }

    private WideColour Blend(Wide x, Wide y, Func<Land, WideColour> valueOf)
    {
        WideColour sum = default;
        var total = Wide.Zero;
        foreach (var land in Lands)
        {
            var weight = Power(Hypot(x - land.X, y - land.Y) * (1 / land.Radius) + 0.3f, -11);
            sum += valueOf(land) * weight;
            total += weight;
        }
        return sum * (1f / total);
    }

    private void PaintSea(Picture picture, Plane ground)
    {
        var shore = ground.DistanceTo(ShallowsWidth * picture.Unit);
        var shadow = ground.Blurred(3 * picture.Unit);
        var lines = picture.Stencil(Engraving);
        ground.ForEach(
            (at, u, v) =>
            {
                var distance = Min(shore.Read(at) * (1 / picture.Unit), Same(ShallowsWidth));
                var colour = Sea.At(Exp(distance * (-1 / 13f)) * 0.55f + Noise.Clouds(u * (1 / 40f), v * (1 / 30f), 4, 6) * 0.3f + 0.15f);
                colour = WideColour.Mix(
                    colour,
                    (Colour)"#58b0c0",
                    Power(Cos(distance * 1.5f) * 0.5f + 0.5f, 10) * Exp(distance * (-1 / 9f)) * 0.2f
                );
                colour = WideColour.Mix(colour, (Colour)"#e0b060", lines.Read(at) * 0.13f);
                picture.Set(at, colour * ((1f - Clamp(shadow.Read(at) * 1.5f) * 0.85f) * Lamp(picture, u, v)));
            }
        );
    }

    private void PaintGround(Picture picture, Plane ground, Plane height)
    {
        var broad = height.Blurred(3 * picture.Unit);
        var rivers = picture.Stencil(Rivers).Blurred(0.4f * picture.Unit);
        var lamp = Carving.Lamp;
        height.ExtendEdges();
        ground.ForEach(
            (at, u, v) =>
            {
                var slopeX = (height.Read(at - 1) - height.Read(at + 1)) * (picture.Unit / 2);
                var slopeY = (height.Read(at - height.Stride) - height.Read(at + height.Stride)) * (picture.Unit / 2);
                var facing = (slopeX * lamp[0] + slopeY * lamp[1] + lamp[2]) / Sqrt(slopeX * slopeX + slopeY * slopeY + 1f);
                var brightness =
                    Power(facing * 0.5f + 0.5f, 3.1f) * 0.74f
                    + (height.Read(at) - broad.Read(at)) * 0.05f
                    + height.Read(at) * 0.009f
                    + (Noise.Clouds(u * 0.05f, v * 0.05f, 4, 1) - 0.5f) * 0.2f;
                var (x, y) = Warp(u, v);
                var colour = WideColour.Mix(
                    Blend(x, y, land => land.Ramp.At(brightness)),
                    (Colour)"#0c3c54",
                    Clamp(rivers.Read(at) * 1.3f)
                );
                picture.Cover(at, colour * Lamp(picture, u, v), ground.Read(at));
            }
        );
    }

    /// <param name="Mountains">The height of the land's peaks, in units.</param>
    public sealed record Land(float X, float Y, float Radius, float Mountains, Ramp Ramp);
}
