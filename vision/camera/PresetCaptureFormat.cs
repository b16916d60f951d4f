namespace Tarvel;

public enum PresetCaptureFormatType
{
    SMALL_30FPS = 0,
    SMALL_60FPS = 1,
    MEDIUM_30FPS = 2,
    MEDIUM_60FPS = 3,
    LARGE_30FPS = 4,
    LARGE_60FPS = 5,
}

/// <summary>One of the six sizes and rates that a camera can be asked for.</summary>
public sealed record PresetCaptureFormat(int id, int width, int height, int fps)
{
    public static readonly PresetCaptureFormat SMALL_30FPS = new(0, 640, 480, 30);
    public static readonly PresetCaptureFormat SMALL_60FPS = new(1, 640, 480, 60);
    public static readonly PresetCaptureFormat MEDIUM_30FPS = new(2, 1280, 720, 30);
    public static readonly PresetCaptureFormat MEDIUM_60FPS = new(3, 1280, 720, 60);
    public static readonly PresetCaptureFormat LARGE_30FPS = new(4, 1920, 1080, 30);
    public static readonly PresetCaptureFormat LARGE_60FPS = new(5, 1920, 1080, 60);

    public static readonly IReadOnlyList<PresetCaptureFormat> CAPTURE_FORMAT_PRESETS =
    [
        SMALL_30FPS,
        SMALL_60FPS,
        MEDIUM_30FPS,
        MEDIUM_60FPS,
        LARGE_30FPS,
        LARGE_60FPS,
    ];

    public static PresetCaptureFormat GetPresetCaptureFormat(PresetCaptureFormatType type) => CAPTURE_FORMAT_PRESETS[(int)type];
}
