/*
 * Paints the cards of the vision tests in memory and turns them into target sets, prints and table
 * scenes. Faces are painted once. CreateTargets makes recognisable targets from them and Print
 * renders the same faces with a tag, so a printed card matches its target by index. Lying and
 * Table then put such prints before a simulated camera.
 */
using SkiaSharp;

/// <summary>Made-up cards that share frame and text and differ in their art, so that no test depends on the game's pictures.</summary>
internal static class TestCards
{
    public const int KnownCount = 4;

    /// <summary>A card with the same frame that is in no target set.</summary>
    public const int Unknown = KnownCount;

    /// <summary>
    /// Holds one face more than there are targets, so that Unknown is a valid index. Static
    /// initialisers run from top to bottom and Sets reads this list, so it must stay above Sets.
    /// </summary>
    public static IReadOnlyList<SKImage> Faces { get; } = [.. Enumerable.Range(0, KnownCount + 1).Select(PaintFace)];

    public static CameraIntrinsics Intrinsics { get; } = new TableSource(new TableScene()).GetIntrinsics(1280, 720);

    public static PreloadedTargetSet[] Sets { get; } = [CreateSet("cards", CreateTargets())];

    public static string NameOf(int card) => $"card {card}";

    public static List<Target2d> CreateTargets(int count = KnownCount)
    {
        var markData = PrintedCard.CreateMarkData();
        return [.. Enumerable.Range(0, count).Select(card => PrintedCard.CreateTarget(NameOf(card), Faces[card], markData))];
    }

    public static PreloadedTargetSet CreateSet(string name, IReadOnlyList<Target2d> targets) =>
        new(name, Target2dSetWriter.Write(name, "tests", DateTimeOffset.UnixEpoch, targets));

    public static RgbaImage Print(int card, ulong tag) => PrintedCard.Render(Faces[card], tag);

    /// <summary>A card that lies still, 28 cm from the camera.</summary>
    public static TableCard Lying(int card, ulong tag, float x = 0, float roll = 10, float y = 0) =>
        new(Print(card, tag), _ => PlanePose.At(new Vector3(x, y, 0.28f), roll, tilt: 15));

    public static TableSource Table(params TableCard[] cards) => new(new TableScene(cards));

    private static SKImage PaintFace(int card)
    {
        var face = new RgbaImage(512, 716);
        face.Draw(canvas =>
        {
            canvas.Clear(new SKColor(30, 24, 44));
            // The fixed seed gives all cards the same small marks, and the next call, seeded with
            // the card's number, tells them apart.
            Scatter(canvas, new Random(1000), SKRect.Create(20, 15, 472, 686), count: 260, maxSize: 14);
            Scatter(canvas, new Random(card), SKRect.Create(30, 70, 440, 340), count: 700, maxSize: 34);
        });
        return face.ToSkia();
    }

    private static void Scatter(SKCanvas canvas, Random random, SKRect area, int count, int maxSize)
    {
        using var paint = new SKPaint { IsAntialias = true };
        for (var i = 0; i < count; i++)
        {
            // Next returns 31 bits, which would leave the alpha below 128, so it is made opaque
            // here.
            paint.Color = new SKColor((uint)random.Next()).WithAlpha(255);
            var x = area.Left + area.Width * random.NextSingle();
            var y = area.Top + area.Height * random.NextSingle();
            canvas.DrawRect(x, y, random.Next(5, maxSize), random.Next(5, maxSize), paint);
        }
    }
}
