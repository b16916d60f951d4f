using SkiaSharp;

namespace Tarvel.Vision;

/// <summary>Renders printed cards over a wooden table as a camera would see them. The scene knows their true poses.</summary>
public sealed class TableSource(TableScene scene, float horizontalFieldOfView = 60) : IFrameSource
{
    private const int CardsAtOnce = 3;
    private const double SecondsPerHand = 6;
    private const double SlideSeconds = 0.6;

    private static readonly Logger logger = Logging.GetLogger(typeof(TableSource));
    private static readonly SKSamplingOptions Sampling = new(SKFilterMode.Linear, SKMipmapMode.Linear);

    private readonly LensEffects lensEffects = new();
    private RgbaImage? table;
    private int fps = 30;

    /// <summary>May be replaced while the camera runs.</summary>
    public TableScene Scene { get; set; } = scene;

    public string Name => "Table";

    public bool IsAvailable => true;

    public float HorizontalFieldOfView => horizontalFieldOfView;

    /// <summary>Shows the card pictures of a folder three at a time, again and again: they slide in, sway, and slide out.</summary>
    public static TableSource FromFolder(string folder, float horizontalFieldOfView)
    {
        var pictures = PictureSource.ListPictures(folder).Select(TryLoad).OfType<RgbaImage>().ToList();
        var handCount = (pictures.Count + CardsAtOnce - 1) / CardsAtOnce;
        var cards = pictures.Select((picture, i) => new TableCard(picture, seconds => PoseInTurn(i, handCount, seconds)));
        return new TableSource(new TableScene([.. cards]), horizontalFieldOfView);
    }

    public CameraIntrinsics GetIntrinsics(int width, int height) => CameraIntrinsics.FromFieldOfView(width, height, horizontalFieldOfView);

    public bool Open(PresetCaptureFormat format)
    {
        fps = format.fps;
        return true;
    }

    public bool TryRead(double seconds, RgbaImage frame)
    {
        var current = Scene;
        var camera = GetIntrinsics(frame.Width, frame.Height);
        if (table?.Width != frame.Width || table.Height != frame.Height)
            table = WoodTexture.Paint(frame.Width, frame.Height);
        table.Pixels.CopyTo(frame.Pixels, 0);
        frame.Draw(canvas =>
        {
            foreach (var card in current.Cards)
                DrawCard(canvas, card, seconds, camera);
            if (current.ShadeAt(seconds) is { } shade)
                DrawShade(canvas, shade);
            if (current.GlareAt(seconds) is { } glare)
                DrawGlare(canvas, glare);
        });
        lensEffects.Apply(frame, current.Lens, (long)Math.Round(seconds * fps));
        return true;
    }

    public void Close() { }

    private static RgbaImage? TryLoad(string file)
    {
        try
        {
            return RgbaImage.Load(file);
        }
        catch (InvalidDataException exception)
        {
            logger.LogError(exception.Message);
            return null;
        }
    }

    private static PlanePose? PoseInTurn(int index, int handCount, double seconds)
    {
        if ((long)(seconds / SecondsPerHand) % handCount != index / CardsAtOnce)
            return null;
        var inTurn = seconds % SecondsPerHand;
        var away = (float)Math.Max(0, 1 - Math.Min(inTurn, SecondsPerHand - inTurn) / SlideSeconds);
        var sway = (float)Math.Sin(seconds + 2 * index);
        var centre = new Vector3((index % CardsAtOnce - 1) * 0.085f, 0.004f * sway + 0.16f * away * away, 0.3f);
        return PlanePose.At(centre, roll: 6 * sway, tilt: 12);
    }

    private static void DrawCard(SKCanvas canvas, TableCard card, double seconds, CameraIntrinsics camera)
    {
        if (card.PoseAt(seconds) is not { } pose)
            return;
        var area = SKRect.Create(PrintedCard.Width, PrintedCard.Height);
        using var outline = new SKRoundRect(area, PrintedCard.CornerRadius);
        using var shadow = new SKPaint { IsAntialias = true, Color = SKColors.Black.WithAlpha(70) };
        var fromMillimetres = FromMillimetres(pose, camera);

        canvas.Save();
        canvas.SetMatrix(fromMillimetres.PostConcat(SKMatrix.CreateTranslation(3, 4)));
        canvas.DrawRoundRect(outline, shadow);

        if (card.Bow is { } bow)
            DrawBentFace(bow);
        else
            DrawFace(pose, strip: null);
        canvas.SetMatrix(fromMillimetres);
        foreach (var finger in card.FingersAt(seconds))
            finger.Draw(canvas);
        canvas.Restore();

        void DrawBentFace(Bow bow)
        {
            // Each strip reaches under the next one, so that no gap shows.
            const float overlap = 0.5f;
            foreach (var (from, to, stripPose) in bow.CutIntoStrips(pose))
                DrawFace(stripPose, new SKRect(from, -PrintedCard.Height, to + overlap, PrintedCard.Height));
        }

        void DrawFace(PlanePose facePose, SKRect? strip)
        {
            canvas.Save();
            canvas.SetMatrix(FromMillimetres(facePose, camera));
            canvas.ClipRoundRect(outline, antialias: true);
            if (strip is { } part)
            {
                canvas.Translate(area.MidX, area.MidY);
                canvas.RotateDegrees(card.Bow!.Value.Angle);
                canvas.ClipRect(part);
                canvas.SetMatrix(FromMillimetres(facePose, camera));
            }
            canvas.DrawImage(card.Image, area, Sampling);
            canvas.Restore();
        }
    }

    /// <summary>From the millimetres of a card to the pixels of the frame.</summary>
    private static SKMatrix FromMillimetres(PlanePose pose, CameraIntrinsics camera)
    {
        var h = pose.Project(PrintedCard.Size, PrintedCard.Size / 1000, camera);
        return new SKMatrix([.. new[] { h.h00, h.h01, h.h02, h.h10, h.h11, h.h12, h.h20, h.h21, h.h22 }.Select(x => (float)(x / h.h22))]);
    }

    private static void DrawShade(SKCanvas canvas, Shade shade)
    {
        var darkest = (byte)(255 * shade.Darkest);
        SKColor[] colors = [SKColors.White, new(darkest, darkest, darkest)];
        var (start, end) = (shade.Start, shade.End);
        using var shader = SKShader.CreateLinearGradient(new(start.X, start.Y), new(end.X, end.Y), colors, SKShaderTileMode.Clamp);
        using var paint = new SKPaint { Shader = shader, BlendMode = SKBlendMode.Multiply };
        canvas.DrawPaint(paint);
    }

    private static void DrawGlare(SKCanvas canvas, Glare glare)
    {
        var centre = new SKPoint(glare.Centre.X, glare.Centre.Y);
        SKColor[] falloff =
        [
            .. new[] { 1, 0.8f, 0.35f, 0.08f, 0 }.Select(share => SKColors.White.WithAlpha((byte)(255 * share * glare.Strength))),
        ];
        using var shader = SKShader.CreateRadialGradient(centre, glare.Radius, falloff, SKShaderTileMode.Clamp);
        using var paint = new SKPaint { Shader = shader };
        canvas.DrawCircle(centre, glare.Radius, paint);
    }
}
