using SkiaSharp;
using Tarvel.Vision;

namespace Tarvel;

/// <summary>
/// The design of a printed card: its face inside a plain border, and in the border the 64 dots that spell its tag.
/// Lengths are millimetres from the upper left corner. Cards that are printed already depend on every number here.
/// </summary>
public static class PrintedCard
{
    public const float Width = 63;
    public const float Height = 88;
    public const float CornerRadius = 3;
    public const float DotDiameter = 2.2f;
    public const float PixelsPerMillimetre = Target2dSet.TargetPixelsPerMetre / 1000;

    private const float FaceCornerRadius = 2.6f;
    private const int DotsAcross = 13;
    private const int DotsDown = 19;

    /// <summary>From the card's edge to the centres of the dots: the border is wider above and below.</summary>
    private static readonly Vector2 DotInset = new(3, 4.2f);

    /// <summary>From a corner to the first dot of a row and of a column.</summary>
    private static readonly Vector2 DotMargin = new(7, 8);

    private static readonly SKColor Paper = SKColors.White;
    private static readonly SKColor Ink = new(0x14, 0x0A, 0x1C);

    /// <summary>Clockwise from the upper left. The angle is the direction of the dot's row.</summary>
    private static readonly (Vector2 Centre, float Angle)[] Dots = PlaceDots();

    public static Vector2 Size => new(Width, Height);

    /// <summary>In the proportions of a face in the game.</summary>
    public static Rect Face => new(5.5f, 7.64f, 52, 72.72f);

    /// <summary>Layout units are millimetres. The engine needs no picture of a dot.</summary>
    public static MarkReaderTargetData CreateMarkData() =>
        new(
            new MarkLayout2d(null, "border", [.. Dots.Select(static dot => dot.Centre)], [.. Dots.Select(static dot => dot.Angle)]),
            new Mark2d(null, "dot", [], []),
            PixelsPerMillimetre
        );

    /// <summary>Draws a card on a canvas whose unit is the millimetre.</summary>
    /// <param name="tag">Null leaves the border blank.</param>
    public static void Draw(SKCanvas canvas, SKImage face, ulong? tag)
    {
        using var paint = new SKPaint { IsAntialias = true, Color = Paper };
        canvas.DrawRoundRect(0, 0, Width, Height, CornerRadius, CornerRadius, paint);

        var area = SKRect.Create(Face.XMin, Face.YMin, Face.Width, Face.Height);
        using var rounded = new SKRoundRect(area, FaceCornerRadius);
        canvas.Save();
        canvas.ClipRoundRect(rounded, antialias: true);
        canvas.DrawImage(face, area, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
        canvas.Restore();

        var bits = tag is { } value ? MarkCode.Encode(value) : 0;
        paint.Color = Ink;
        for (var i = 0; i < Dots.Length; i++)
            if (((bits >> i) & 1) != 0)
                canvas.DrawCircle(Dots[i].Centre.X, Dots[i].Centre.Y, DotDiameter / 2, paint);
    }

    /// <summary>A card as a picture whose pixels are those of its target.</summary>
    /// <inheritdoc cref="Draw" path="/param"/>
    public static RgbaImage Render(SKImage face, ulong? tag)
    {
        var picture = new RgbaImage((int)MathF.Round(Width * PixelsPerMillimetre), (int)MathF.Round(Height * PixelsPerMillimetre));
        picture.Draw(canvas =>
        {
            canvas.Clear(Paper);
            canvas.Scale(PixelsPerMillimetre);
            Draw(canvas, face, tag);
        });
        return picture;
    }

    /// <summary>What the engine needs to recognise the card with this face, whatever its tag.</summary>
    /// <param name="markData">From <see cref="CreateMarkData"/>; the targets of one set share it.</param>
    /// <param name="art">The part that no other card shares, as fractions of the face. By default that of a game card.</param>
    public static Target2d CreateTarget(string name, SKImage face, MarkReaderTargetData markData, Rect? art = null)
    {
        // Most features lie in the art. The few in the rest keep the outline steady, but would fit any card.
        var target = Target2d.FromPicture(
            name,
            Render(face, tag: null),
            new TargetFeatures.Region(ToShareOfCard(art ?? new Rect(0.09f, 0.13f, 0.82f, 0.45f)), FeatureCount: 330),
            new TargetFeatures.Region(ToShareOfCard(new Rect(0.03f, 0.02f, 0.94f, 0.96f)), FeatureCount: 90)
        );
        target.MarkReaderTargetData = markData;
        return target;
    }

    private static Rect ToShareOfCard(Rect shareOfFace)
    {
        var corner = new Vector2(Face.XMin, Face.YMin) + new Vector2(shareOfFace.XMin, shareOfFace.YMin) * Face.Size;
        return new Rect(corner / Size, shareOfFace.Size * Face.Size / Size);
    }

    private static (Vector2, float)[] PlaceDots()
    {
        var top = Row(new Vector2(DotMargin.X, DotInset.Y), new Vector2(Width - DotMargin.X, DotInset.Y), DotsAcross);
        var right = Row(new Vector2(Width - DotInset.X, DotMargin.Y), new Vector2(Width - DotInset.X, Height - DotMargin.Y), DotsDown);
        (Vector2 Centre, float Angle)[] half = [.. top, .. right];
        return [.. half, .. half.Select(static dot => (Size - dot.Centre, dot.Angle))];

        static IEnumerable<(Vector2, float)> Row(Vector2 from, Vector2 to, int count) =>
            Enumerable.Range(0, count).Select(i => (Vector2.Lerp(from, to, i / (count - 1f)), MathF.Atan2(to.Y - from.Y, to.X - from.X)));
    }
}
