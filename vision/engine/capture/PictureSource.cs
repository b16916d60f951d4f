using OpenCvSharp;

namespace Tarvel.Vision;

/// <summary>Shows one picture file in each frame, and stays at the last. A file that cannot be read gives no frame.</summary>
public sealed class PictureSource(IReadOnlyList<string> files, float horizontalFieldOfView) : IFrameSource
{
    private int fps;

    public string Name => "Pictures";

    public bool IsAvailable => files.Count > 0;

    public float HorizontalFieldOfView => horizontalFieldOfView;

    public static PictureSource FromFolder(string folder, float horizontalFieldOfView) => new(ListPictures(folder), horizontalFieldOfView);

    public bool Open(PresetCaptureFormat format)
    {
        fps = format.fps;
        return IsAvailable;
    }

    public bool TryRead(double seconds, RgbaImage frame)
    {
        using var bgr = Cv2.ImRead(files[(int)Math.Min(Math.Round(seconds * fps), files.Count - 1)]);
        if (bgr.Empty())
            return false;
        frame.FillFromBgr(bgr);
        return true;
    }

    public void Close() { }

    /// <summary>In the order of their names; none for a folder that does not exist.</summary>
    internal static string[] ListPictures(string folder) =>
        Directory.Exists(folder)
            ?
            [
                .. Directory
                    .EnumerateFiles(folder)
                    .Where(static file => Path.GetExtension(file).ToLowerInvariant() is ".png" or ".jpg" or ".jpeg" or ".webp")
                    .Order(StringComparer.Ordinal),
            ]
            : [];
}
