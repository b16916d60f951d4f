namespace Tarvel.Vision;

/// <summary>The places of a mark's dots, numbered along the border of the card, and how one frame is read.</summary>
internal sealed class DotLayout
{
    /// <summary>The distance between two dots in the rectified picture that they are read from.</summary>
    private const int Pitch = 14;

    /// <summary>How far from its place on a flat card a dot is searched.</summary>
    private const int SearchRadius = 13;

    /// <summary>From the centre of a dot to the paper around it.</summary>
    private const int PaperRadius = 6;
    private const int MaxPictureSide = 1024;

    /// <summary>How far a dot may lie from where the bend of the card puts it.</summary>
    private const float MaxMiss = 3.5f;

    /// <summary>The darkest sample of blank paper as a share of the brightest. The edge of a finger makes a larger step.</summary>
    private const float MinPaperEvenness = 0.84f;

    /// <summary>Blank paper as a share of the paper around the nearest dot. Skin is usually darker, and so is a table.</summary>
    private const float MinPaperShare = 0.88f;

    /// <summary>In levels of 255.</summary>
    private const float MinPaperBrightness = 60;

    /// <summary>Of the typical dot, from 0 to 1. A blurred dot is grey.</summary>
    private const float MinContrast = 0.5f;

    /// <summary>The distance between two dots in the frame. Closer ones run together.</summary>
    private const float MinFramePitchPixels = 8;

    /// <summary>The places without a dot as a share of all. It is about half on a printed card, and nearly one around a mere picture.</summary>
    private const float MaxBlankShare = 0.75f;

    private const int TilePixels = 6;
    private const int TilesPerRow = MarkReadResult.DebugImageSize / TilePixels;

    private readonly Homography toLayoutUnits;
    private readonly int width;
    private readonly int height;
    private readonly DotFinder finder;
    private readonly BendFit bend;

    /// <summary>In pixels of the rectified picture, as all lengths here.</summary>
    private readonly Vector2[] places;

    /// <summary>For each dot, from its centre to the paper between it and the next one.</summary>
    private readonly Vector2[] toPaper;

    private DotLayout(Vector2[] places, Vector2[] toPaper, Vector2 size, Homography toLayoutUnits)
    {
        this.places = places;
        this.toPaper = toPaper;
        this.toLayoutUnits = toLayoutUnits;
        (width, height) = ((int)size.X, (int)size.Y);
        finder = new DotFinder(places, SearchRadius, PaperRadius, width);
        bend = new BendFit(places, Pitch);
    }

    /// <summary>Returns null if the dots lie too far apart to be read from one picture, or are fewer than two.</summary>
    /// <param name="points">In layout units. Only the first 64 count.</param>
    /// <param name="angles">For each dot, the direction of its row.</param>
    public static DotLayout? TryCreate(ReadOnlySpan<Vector2> points, ReadOnlySpan<float> angles)
    {
        var centres = points[..Math.Min(points.Length, MarkReadResult.MarkArraySize)].ToArray();
        if (centres.Length < 2)
            return null;
        var pitch = centres.SelectMany((centre, i) => centres.Take(i).Select(other => Vector2.Distance(other, centre))).Min();
        var scale = Pitch / pitch;
        var margin = new Vector2(SearchRadius + PaperRadius + 1);
        var origin = centres.Aggregate(Vector2.Min) * scale - margin;
        var size = centres.Aggregate(Vector2.Max) * scale + margin - origin;

        // Written so that it also refuses what is not a number.
        if (!(Math.Max(size.X, size.Y) <= MaxPictureSide))
            return null;

        var toPaper = new Vector2[centres.Length];
        for (var i = 0; i < toPaper.Length; i++)
        {
            var (sin, cos) = MathF.SinCos(i < angles.Length ? angles[i] : 0);
            toPaper[i] = new Vector2(cos, sin) * Pitch / 2;
        }
        var toLayoutUnits = Homography.Scaling(new Vector2(1 / scale)) * Homography.Translation(origin);
        return new DotLayout(Array.ConvertAll(centres, centre => centre * scale - origin), toPaper, size, toLayoutUnits);
    }

    /// <summary>Fills in all of a result but its bits.</summary>
    /// <param name="toFrame">From layout units to frame pixels.</param>
    public DotReads Read(InputFrame frame, in Homography toFrame, MarkReadResult result)
    {
        var pictureToFrame = toFrame * toLayoutUnits;
        var picture = frame.Rectify(pictureToFrame, width, height);
        picture.Blur(sidePixels: 3);
        var found = finder.Find(picture);
        Span<Vector2> shifts = stackalloc Vector2[places.Length];
        bend.Fit(found, shifts);

        Span<DotLook> looks = stackalloc DotLook[places.Length];
        for (var i = 0; i < places.Length; i++)
        {
            var expected = places[i] + shifts[i];
            var dot = DotFinder.FindNearest(found, expected, MaxMiss);
            var centre = dot ?? expected;
            result.FoundMarkPoints[i] = pictureToFrame.PerspectiveTransform(centre);
            CopyTile(picture, centre, i, result.MarkDebugImage);
            if (frame.Image.Contains(result.FoundMarkPoints[i]))
                looks[i] = LookAt(picture, centre, toPaper[i], isInk: dot is not null);
        }

        var reads = Classify(looks);
        for (var i = 0; i < places.Length; i++)
            result.MarkReadQualities[i] = reads.IsClear(i) ? looks[i].Quality : 0;
        result.MarkReadQuality = result.MarkReadQualities.Take(places.Length).Min();
        result.Obstacle = FindObstacle(pictureToFrame, looks);
        return reads;
    }

    private static DotLook LookAt(GrayImage picture, Vector2 centre, Vector2 toPaper, bool isInk)
    {
        var across = new Vector2(-toPaper.Y, toPaper.X) * 0.6f;
        ReadOnlySpan<Vector2> offsets = [Vector2.Zero, toPaper, toPaper / 2, -toPaper / 2, -toPaper, across, -across];
        var darkest = float.MaxValue;
        var brightest = 1f;
        foreach (var offset in offsets)
        {
            var brightness = picture.Sample(centre + offset);
            darkest = Math.Min(darkest, brightness);
            brightest = Math.Max(brightest, brightness);
        }
        var paper = (picture.Sample(centre - toPaper) + picture.Sample(centre + toPaper)) / 2;
        return new DotLook(isInk, darkest / brightest, paper);
    }

    private static DotReads Classify(ReadOnlySpan<DotLook> looks)
    {
        var ink = 0UL;
        for (var i = 0; i < looks.Length; i++)
            if (looks[i].IsInk)
                ink |= 1UL << i;
        if (ink == 0)
            return default;

        // A layout may have fewer dots than the code has bits.
        var blank = looks.Length < MarkReadResult.MarkArraySize ? ulong.MaxValue << looks.Length : 0;
        for (var i = 0; i < looks.Length; i++)
        {
            var fromHere = BitOperations.RotateRight(ink, i);
            var next = (i + BitOperations.TrailingZeroCount(fromHere)) % 64;
            var previous = (i + 63 - BitOperations.LeadingZeroCount(fromHere)) % 64;

            // The darker of the two, because light from one side makes the paper darker from dot to dot.
            var nearestPaper = Math.Min(looks[next].Paper, looks[previous].Paper);
            if (!looks[i].IsInk && looks[i].Evenness >= MinPaperEvenness && looks[i].Paper >= nearestPaper * MinPaperShare)
                blank |= 1UL << i;
        }
        return new DotReads(ink, blank);
    }

    /// <summary>Works out what most likely keeps the dots from being read, if they are not.</summary>
    private MarkObstacle FindObstacle(in Homography pictureToFrame, ReadOnlySpan<DotLook> looks)
    {
        var framePixelsPerPixel = MathF.Sqrt(new Outline(pictureToFrame, new Vector2(width, height)).Area / (width * height));
        if (framePixelsPerPixel * Pitch < MinFramePitchPixels)
            return MarkObstacle.TooFar;

        var paper = new List<float>();
        var contrasts = new List<float>();
        var blankCount = 0;
        foreach (var look in looks)
        {
            if (!look.IsInView)
                return MarkObstacle.OutOfView;
            paper.Add(look.Paper);
            if (look.IsInk)
                contrasts.Add(look.Quality);
            else if (look.Evenness >= MinPaperEvenness)
                blankCount++;
        }
        if (blankCount > looks.Length * MaxBlankShare)
            return MarkObstacle.NoDots;
        if (paper.Median() < MinPaperBrightness)
            return MarkObstacle.TooDark;
        return contrasts.Median() < MinContrast ? MarkObstacle.Blurred : MarkObstacle.Covered;
    }

    private static void CopyTile(GrayImage picture, Vector2 centre, int dot, Color32[] debugImage)
    {
        var first = (dot / TilesPerRow * MarkReadResult.DebugImageSize + dot % TilesPerRow) * TilePixels;
        for (var y = 0; y < TilePixels; y++)
        for (var x = 0; x < TilePixels; x++)
        {
            var offset = (new Vector2(x, y) / (TilePixels - 1) - new Vector2(0.5f)) * Pitch;
            var grey = (byte)picture.Sample(centre + offset);
            debugImage[first + y * MarkReadResult.DebugImageSize + x] = new Color32(grey, grey, grey);
        }
    }

    /// <summary>What is seen at one place. The default value stands for a place outside the frame.</summary>
    /// <param name="Evenness">The darkest brightness around the place as a share of the brightest.</param>
    /// <param name="Paper">The brightness of the paper beside it.</param>
    private readonly record struct DotLook(bool IsInk, float Evenness, float Paper)
    {
        public bool IsInView => Evenness > 0 || Paper > 0;

        public float Quality => IsInk ? 1 - Evenness : Evenness;
    }
}
