using Tarvel.Vision;

namespace Tarvel;

public enum CameraSource
{
    Webcam,

    /// <summary>A video file, or a folder of pictures.</summary>
    Recording,

    /// <summary>The pictures of printed cards in a folder, rendered on a table.</summary>
    Table,
}

/// <summary>What the game uses as its camera, from CameraConfig.json.</summary>
public sealed class CameraConfig : Asset
{
    public CameraSource source { get; init; }

    /// <summary>The number of the webcam.</summary>
    public int device { get; init; }

    /// <summary>The file or folder of the other sources. A relative path starts at the content folder.</summary>
    public string path { get; init; } = "";

    /// <summary>In degrees. A webcam does not report it.</summary>
    public float horizontalFieldOfView { get; init; } = 60;

    public IFrameSource CreateSource()
    {
        var fullPath = Path.Combine(World.Current.Application.ContentFolder, path);
        return source switch
        {
            CameraSource.Webcam => new WebcamSource(device, horizontalFieldOfView),
            CameraSource.Recording when Directory.Exists(fullPath) => PictureSource.FromFolder(fullPath, horizontalFieldOfView),
            CameraSource.Recording => new VideoSource(fullPath, horizontalFieldOfView),
            _ => TableSource.FromFolder(fullPath, horizontalFieldOfView),
        };
    }
}
