namespace Tarvel;

/// <summary>A pinhole camera: its focal lengths and its principal point, in pixels.</summary>
public readonly record struct CameraIntrinsics(
    float cameraXPixelsPerUnitZ,
    float cameraYPixelsPerUnitZ,
    float cameraCentreXPixels,
    float cameraCentreYPixels
)
{
    /// <summary>From the lens's focal length and the sensor's size, all three in one unit of length.</summary>
    public static CameraIntrinsics FromOptics(int width, int height, float focalLength, float sensorWidth, float sensorHeight) =>
        new(focalLength * (width / sensorWidth), focalLength * (height / sensorHeight), width * 0.5f, height * 0.5f);

    /// <summary>For square pixels, from the horizontal field of view in degrees.</summary>
    public static CameraIntrinsics FromFieldOfView(int width, int height, float horizontalFieldOfView)
    {
        var focalPixels = width / 2f / MathF.Tan(float.DegreesToRadians(horizontalFieldOfView / 2));
        return new(focalPixels, focalPixels, width / 2f, height / 2f);
    }
}
