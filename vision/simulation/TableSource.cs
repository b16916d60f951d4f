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
        var h = pose.Project(PrintedCard.Size, PrintedCard.Size / 1000, camera);
        var fromMillimetres = new SKMatrix([
            .. new[] { h.h00, h.h01, h.h02, h.h10, h.h11, h.h12, h.h20, h.h21, h.h22 }.Select(x => (float)(x / h.h22)),
        ]);
        var area = SKRect.Create(PrintedCard.Width, PrintedCard.Height);
        using var outline = new SKRoundRect(area, PrintedCard.CornerRadius);
        using var paint = new SKPaint { IsAntialias = true, Color = SKColors.Black.WithAlpha(70) };

        canvas.Save();
        canvas.SetMatrix(fromMillimetres.PostConcat(SKMatrix.CreateTranslation(3, 4)));
        canvas.DrawRoundRect(outline, paint);

        canvas.SetMatrix(fromMillimetres);
        canvas.Save();
        canvas.ClipRoundRect(outline, antialias: true);
        canvas.DrawImage(card.Image, area, Sampling);
        canvas.Restore();
        if (card.IsThumbOnAt(seconds))
            DrawThumb(canvas);
        canvas.Restore();
    }

    // In the card's millimetres.
    private static void DrawThumb(SKCanvas canvas)
    {
        const float ThumbWidth = 18;
        var tip = new SKPoint(PrintedCard.Width - 8, PrintedCard.Height - 9);
        var direction = new SKPoint(0.6f, 0.8f);
        using var paint = new SKPaint { IsAntialias = true, StrokeCap = SKStrokeCap.Round };
        Stroke(0, 40, ThumbWidth + 1.5f, SKColors.Black.WithAlpha(60));
        Stroke(0, 40, ThumbWidth, new SKColor(0xD8, 0xA2, 0x84));
        Stroke(-1, 3, ThumbWidth * 0.62f, new SKColor(0xEC, 0xC4, 0xB4));

        void Stroke(float from, float to, float width, SKColor color)
        {
            paint.StrokeWidth = width;
            paint.Color = color;
            canvas.DrawLine(
                tip.X + direction.X * from,
                tip.Y + direction.Y * from,
                tip.X + direction.X * to,
                tip.Y + direction.Y * to,
                paint
            );
        }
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
