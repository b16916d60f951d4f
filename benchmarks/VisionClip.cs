/*
 * Draws a random scene of one or three cards from a seed and keeps their names, tags and
 * positions, so that what an engine reports can be checked. The constructor does all the drawing
 * in a fixed order: distance and faces, then paths, cards, and at last lens, shade and glare,
 * which build on the first card. Paths and glare are functions of time that draw nothing more, so
 * they can be asked for any moment in any order. Before the start a card has no pose.
 */
using System.Numerics;
using SkiaSharp;
using Tarvel.Vision;

/// <summary>A short rendered clip of cards that move a little, under random lighting, with the truth about them.</summary>
internal sealed class VisionClip
{
    public const int Width = 1280;
    public const int Height = 720;

    private const float MinMetres = 0.16f;
    private const float MaxMetres = 0.35f;
    /// <summary>
    /// Closer than this a single card is shown, as three would hardly fit side by side.
    /// </summary>
    private const float MinMetresForThree = 0.25f;
    private const float MaxTiltDegrees = 35;
    private const float MaxMetresPerSecond = 0.04f;
    private const float MaxDegreesPerSecond = 25;
    private const double ThumbSeconds = 0.3;
    private const int MaxPlacementTries = 200;

    /// <summary>
    /// The same seed gives the same clip as long as the order and number of draws stay as they are;
    /// an added draw changes what follows it.
    /// </summary>
    private readonly Random random;
    private readonly CameraIntrinsics camera;
    private readonly double start;
    private readonly double duration;

    /// <param name="nextFace">Gives the cards in turn.</param>
    /// <param name="hasObstacles">Half the clips get a moving glare, and a third of the cards a thumb at first.</param>
    /// <param name="condition">If there is one, the clip shows a single card in it.</param>
    public VisionClip(
        int seed,
        Func<(string, SKImage)> nextFace,
        CameraIntrinsics camera,
        double start,
        double duration,
        bool hasObstacles = false,
        ScanCondition? condition = null
    )
    {
        random = new Random(seed);
        this.camera = camera;
        this.start = start;
        this.duration = duration;

        var distance = Between(MinMetres, MaxMetres);
        // The source is asked once for a single card and twice for three, where the first face
        // appears two times. Such twins can be told apart by place and tag.
        var first = nextFace();
        (string, SKImage)[] faces = distance < MinMetresForThree || condition is not null ? [first] : [first, nextFace(), first];
        random.Shuffle(faces);
        var paths = PlacePaths(faces.Length, distance);
        // The cards must exist before the scene is made, because shade and glare are placed by the
        // first of them.
        Cards = [.. faces.Zip(paths, (face, path) => CreateCard(face, path, hasThumb: hasObstacles && random.Next(3) == 0, condition))];
        Scene = new TableScene([.. Cards.Select(static card => card.OnTable)])
        {
            Lens = condition?.Lens ?? new Lens(BlurPixels: Between(0.5f, 1.3f), Noise: Between(2, 6), Exposure: Between(0.55f, 1)),
            ShadeAt = condition?.CreateShade(random, OutlineOfFirstCard, start + duration / 2) ?? (static _ => null),
            GlareAt = hasObstacles && random.Next(2) == 0 ? CreateGlare() : static _ => null,
        };

        // Times before the start are moved to it, since the card has no outline earlier and taking
        // the value would throw.
        Outline OutlineOfFirstCard(double seconds) => Cards[0].OnTable.OutlineAt(Math.Max(seconds, start), camera)!.Value;
    }

    public IReadOnlyList<Card> Cards { get; }

    public TableScene Scene { get; }

    /// <summary>
    /// The outline has straight sides, so with all corners inside the picture the whole card is
    /// too.
    /// </summary>
    public static bool IsWhollyInView(Outline outline) => outline.Corners.All(new Rect(0, 0, Width, Height).Contains);

    private Card CreateCard((string Name, SKImage Image) face, Func<double, PlanePose?> path, bool hasThumb, ScanCondition? condition)
    {
        // The upper bound is exclusive, so tags run from 1 to one below the mask, and 0 does not
        // occur.
        var tag = (ulong)random.NextInt64(1, (long)MarkCode.TagMask);
        var picture = PrintedCard.Render(face.Image, tag);
        var onTable = new TableCard(condition is { IsCheapPrint: true } ? CheapPrint.Apply(picture) : picture, path)
        {
            // The fingers of a condition take precedence. Otherwise a card with a thumb has it on
            // a corner for the first 0.3 seconds.
            Bow = condition?.CreateBow(random),
            FingersAt =
                condition?.CreateFingers(random, start) ?? (seconds => hasThumb && seconds < start + ThumbSeconds ? [Finger.OnCorner] : []),
        };
        return new Card(face.Name, tag, onTable);
    }

    /// <summary>Tries random paths until all cards stay in view and apart. If none do, the last try stands.</summary>
    private Func<double, PlanePose?>[] PlacePaths(int count, float distance)
    {
        Func<double, PlanePose?>[] paths = [];
        for (var i = 0; i < MaxPlacementTries; i++)
        {
            paths = [.. Enumerable.Range(0, count).Select(place => CreatePath(place, count, distance))];
            // Tests the placement at both ends of the clip; between them the centres move in
            // straight lines at constant speed.
            if (AreClear(paths, start) && AreClear(paths, start + duration))
                break;
        }
        return paths;
    }

    /// <summary>
    /// Needs a time at or after the start, because the paths give no pose before it.
    /// </summary>
    private bool AreClear(Func<double, PlanePose?>[] paths, double seconds)
    {
        var size = PrintedCard.Size;
        var outlines = Array.ConvertAll(paths, path => new Outline(path(seconds)!.Value.Project(size, size / 1000, camera), size));
        // Pairs are compared both ways round, so it does not matter which of two cards has a
        // corner inside the other.
        return outlines.All(IsWhollyInView) && !outlines.Any(a => outlines.Any(b => a != b && a.Corners.Any(b.Contains)));
    }

    private Func<double, PlanePose?> CreatePath(int place, int count, float distance)
    {
        // The width and height in metres that the camera sees at this distance: with a focal
        // length of 1,000 pixels and 0.25 metres, 1280 / 1000 * 0.25 = 0.32 metres across.
        var view = new Vector2(Width, Height) / camera.cameraXPixelsPerUnitZ * distance;
        // Centres the columns on the middle of the view: three cards get -1/3, 0 and 1/3 of its
        // width, a single one gets 0.
        var column = (place - (count - 1) / 2f) / count;
        var centre = new Vector3((column + Between(-0.2f, 0.2f) / count) * view.X, Between(-0.2f, 0.2f) * view.Y, distance);
        var velocity = new Vector3(Between(-1, 1), Between(-1, 1), 0) * MaxMetresPerSecond;
        var roll = Between(0, 360);
        var rollSpeed = Between(-1, 1) * MaxDegreesPerSecond;
        var tilt = Between(0, MaxTiltDegrees);
        var tiltAxis = Between(0, 360);
        return seconds =>
        {
            var elapsed = (float)(seconds - start);
            return elapsed < 0 ? null : PlanePose.At(centre + velocity * elapsed, roll + rollSpeed * elapsed, tilt, tiltAxis);
        };
    }

    private Func<double, Glare?> CreateGlare()
    {
        var outline = Cards[0].OnTable.OutlineAt(start, camera)!.Value;
        // The square root of the area serves as the card's size in pixels, so glare scales with
        // the card: 40,000 square pixels give 200, and a radius from 60 to 140.
        var size = MathF.Sqrt(outline.Area);
        var centre = outline.Centre + new Vector2(Between(-0.5f, 0.5f), Between(-0.5f, 0.5f)) * size;
        var velocity = new Vector2(Between(-1, 1), Between(-1, 1)) * size;
        var radius = Between(0.3f, 0.7f) * size;
        var strength = Between(0.4f, 0.9f);
        return seconds => new Glare(centre + velocity * (float)(seconds - start), radius, strength);
    }

    private float Between(float min, float max) => float.Lerp(min, max, random.NextSingle());

    public sealed record Card(string Name, ulong Tag, TableCard OnTable);
}
