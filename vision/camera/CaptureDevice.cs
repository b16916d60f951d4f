namespace Tarvel;

/// <summary>A format of a camera that matches a preset.</summary>
/// <param name="horizontalFieldOfView">In degrees.</param>
/// <param name="nativeFormatId">Its index in the plug-in's list.</param>
public sealed record DetectedCaptureFormat(PresetCaptureFormat presetEquivalent, float horizontalFieldOfView, int nativeFormatId);

/// <summary>A camera.</summary>
/// <param name="id">The plug-in's camera index.</param>
/// <param name="rawOrientation">The angle at which its sensor is mounted, in degrees.</param>
public sealed record CaptureDevice(
    int id,
    string name,
    bool frontFacing,
    VexilCam.ImageOrigin imageOrigin,
    bool horizontallyMirrored,
    int rawOrientation,
    float focalLength,
    IReadOnlyList<DetectedCaptureFormat> supportedFormats
);
