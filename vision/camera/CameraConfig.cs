using Newtonsoft.Json;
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

/// <summary>What the game uses as its camera, from cameraConfig.json.</summary>
public sealed class CameraConfig
{
    private const string FileName = "Client/ChangeInProduction/cameraConfig.json";
    private const float MaxFieldOfView = 170;

    private static readonly Logger logger = Logging.GetLogger(typeof(CameraConfig));

    public CameraSource source { get; init; }

    /// <summary>The number of the webcam.</summary>
    public int device { get; init; }

    /// <summary>The file or folder of the other sources. A relative path starts at the content folder.</summary>
    public string path { get; init; } = "";

    /// <summary>In degrees. A webcam does not report it.</summary>
    public float horizontalFieldOfView { get; init; } = 60;

    /// <summary>A file that cannot be used is logged, and gives the first webcam.</summary>
    public static CameraConfig Load()
    {
        var file = World.Current.Application.FindConfigFile(FileName);
        try
        {
            var config = SimpleJsonLoader.ParseJObject(File.ReadAllText(file)).ToObject<CameraConfig>()!;
            return config is { path: not null, horizontalFieldOfView: >= 0 and <= MaxFieldOfView } && Enum.IsDefined(config.source)
                ? config
                : throw new JsonException("A value is out of range");
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException or JsonException)
        {
            logger.LogError($"{file} is refused: {exception.Message}");
            return new CameraConfig();
        }
    }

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
