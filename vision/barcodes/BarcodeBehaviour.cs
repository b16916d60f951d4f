using ZXing;

namespace Tarvel;

/// <summary>Looks for barcodes in every frame that the pipeline finishes, on the main thread.</summary>
public sealed class BarcodeBehaviour : BaseBehaviour
{
    private BarcodeReaderGeneric? barcodeReader;
    private byte[]? image;
    private int imageWidth;
    private int imageHeight;

    public event Action<Result>? OnBarcodeFound;

    /// <summary>A point of a barcode, as fractions of the frame's size from its first row. Raised also if decoding then fails.</summary>
    public event Action<Vector2>? OnResultPointFound;

    public static BarcodeBehaviour Instance => SceneInstance<BarcodeBehaviour>.Get();

    /// <summary>The symbologies to look for; read at start-up.</summary>
    public BarcodeFormat[] barcodeFormats { get; set; } = [BarcodeFormat.QR_CODE];

    public void Execute()
    {
        var camera = CameraBehaviour.Instance.VexilCam!;
        var preset = camera.getActivePresetFormat()!;
        imageWidth = preset.width;
        imageHeight = preset.height;
        if (image?.Length != imageWidth * imageHeight * 4)
            image = new byte[imageWidth * imageHeight * 4];
        camera.getOldestFrame4ChannelCopy(image);
        barcodeReader!.Decode(new RGBLuminanceSource(image, imageWidth, imageHeight, RGBLuminanceSource.BitmapFormat.RGBA32));
    }

    protected override void Startup()
    {
        SceneInstance<BarcodeBehaviour>.Set(this);
        barcodeReader = new BarcodeReaderGeneric();
        barcodeReader.Options.PossibleFormats = [.. barcodeFormats];
        barcodeReader.ResultFound += result => OnBarcodeFound?.Invoke(result);
        barcodeReader.ResultPointFound += point =>
        {
            if (point is not null)
                OnResultPointFound?.Invoke(new Vector2(point.X / imageWidth, point.Y / imageHeight));
        };
    }

    protected override void Shutdown()
    {
        barcodeReader = null;
        image = null;
    }
}
