using System.Numerics;
using SkiaSharp;
using Tarvel.Vision;

/// <summary>One thing that makes the dots of a card hard to read in the hand or in a living room.</summary>
/// <param name="Name">The end of its row's name.</param>
internal sealed record ScanCondition(string Name)
{
    private const float ThumbMillimetres = 12;
    private const float FingertipMillimetres = 4;
    private const double ShiftSeconds = 0.15;

    private static readonly SKColor[] SkinTones = [new(0xF2, 0xCC, 0xB4), new(0xD8, 0xA2, 0x84), new(0x8A, 0x5A, 0x3C)];

    public static ScanCondition[] All { get; } =
    [
        new("bowed") { BowMillimetres = 4 },
        new("bowed_6mm") { BowMillimetres = 6 },
        new("side_light") { LightRatio = 5 },
        new("shadow_edge") { HasShadowEdge = true },
        new("thumb") { IsHeld = true },
        new("kitchen_table")
        {
            BowMillimetres = 2.5f,
            LightRatio = 2.5f,
            IsCheapPrint = true,
            Lens = new Lens(BlurPixels: 1, Noise: 5, Exposure: 0.8f, JpegQuality: 70),
        },
    ];

    /// <summary>How far the card bends, in a random direction.</summary>
    public float BowMillimetres { get; private init; }

    /// <summary>How much brighter one end of the card is than the other.</summary>
    public float LightRatio { get; private init; } = 1;

    /// <summary>Whether a soft or sharp shadow, 30 % darker, lies over a part of the card.</summary>
    public bool HasShadowEdge { get; private init; }

    /// <summary>Whether a thumb and two fingertips cover dots, and move on to others within a second.</summary>
    public bool IsHeld { get; private init; }

    public bool IsCheapPrint { get; private init; }

    /// <summary>Null for a random one.</summary>
    public Lens? Lens { get; private init; }

    /// <summary>Null for a flat card.</summary>
    public Bow? CreateBow(Random random) =>
        BowMillimetres > 0 ? new Bow(random.Next(2) == 0 ? BowMillimetres : -BowMillimetres, random.Next(180)) : null;

    /// <param name="outlineAt">Where the card is at a time.</param>
    /// <param name="middle">The time in the middle of the clip.</param>
    public Func<double, Shade?> CreateShade(Random random, Func<double, Outline> outlineAt, double middle)
    {
        var (sin, cos) = MathF.SinCos(random.NextSingle() * MathF.Tau);
        var direction = new Vector2(cos, sin);
        if (HasShadowEdge)
        {
            // It stays in its place while the card moves.
            var outline = outlineAt(middle);
            var cardPixels = MathF.Sqrt(outline.Area);
            var edge = outline.Centre + direction * cardPixels * 0.3f * (random.NextSingle() - 0.5f);
            var width = direction * cardPixels * 0.15f * random.NextSingle();
            return _ => new Shade(edge, edge + width + direction, Darkest: 0.7f);
        }
        if (LightRatio <= 1)
            return static _ => null;
        return seconds =>
        {
            var outline = outlineAt(seconds);
            var reach = outline.Corners.Max(corner => Vector2.Dot(corner - outline.Centre, direction));
            return new Shade(outline.Centre - direction * reach, outline.Centre + direction * reach, 1 / LightRatio);
        };
    }

    public Func<double, IReadOnlyList<Finger>> CreateFingers(Random random, double start)
    {
        if (!IsHeld)
            return static _ => [];
        var skin = SkinTones[random.Next(SkinTones.Length)];
        var shiftStart = start + 0.3 + 0.5 * random.NextDouble();
        float[] thumb = [Between(12, 18), Between(43, 50)];
        float[] left = [Between(26, 34), Between(54, 62)];
        float[] right = [Between(26, 34), Between(54, 62)];
        foreach (var places in (float[][])[thumb, left, right])
            random.Shuffle(places);
        return seconds =>
        {
            var moved = (float)Math.Clamp((seconds - shiftStart) / ShiftSeconds, 0, 1);
            const float thumbRadius = 9;
            const float tipRadius = 7;
            return
            [
                new Finger(new(Place(thumb), PrintedCard.Height - ThumbMillimetres + thumbRadius), Vector2.UnitY) { Skin = skin },
                new Finger(new(FingertipMillimetres - tipRadius, Place(left)), -Vector2.UnitX, 2 * tipRadius) { Skin = skin },
                new Finger(new(PrintedCard.Width - FingertipMillimetres + tipRadius, Place(right)), Vector2.UnitX, 2 * tipRadius)
                {
                    Skin = skin,
                },
            ];

            float Place(float[] places) => float.Lerp(places[0], places[1], moved);
        };

        float Between(float min, float max) => float.Lerp(min, max, random.NextSingle());
    }
}
