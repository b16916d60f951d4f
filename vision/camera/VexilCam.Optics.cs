namespace Tarvel;

/// <content>The optics of the active camera and format. Angles are in degrees.</content>
public sealed partial class VexilCam
{
    /// <summary>The rotation by <see cref="getCurrentOrientation"/> about the forward axis.</summary>
    public Quaternion DisplayRoll => Quaternion.About(Vector3.UnitZ, getCurrentOrientation());

    /// <summary>The display is turned by 90 or 270 degrees against the sensor, so width and height are swapped.</summary>
    public bool IsRotated => getCurrentOrientation() % 180 != 0;

    private PresetCaptureFormat Preset => activePresetFormat ?? throw new InvalidOperationException("VexilCam: No format is selected");

    private CaptureDevice Device => activeDevice ?? throw new InvalidOperationException("VexilCam: No camera is selected");

    public static float getCameraHorizontalFieldOfViewFromModel(string model) =>
        model == "UVC Camera VendorID_3141 ProductID_25409" ? 73 : 60;

    /// <summary>How far the display is turned against the sensor, from 0 to 359.</summary>
    public int getCurrentOrientation() => (Plugin.getCurrentDisplayOrientation() + 360 - Device.rawOrientation) % 360;

    public float getCameraAspect() => (float)Preset.width / Preset.height;

    public float getCameraHorizontalFOV() => activeFormat!.horizontalFieldOfView;

    public float getCameraVerticalFOV() => 2 * float.RadiansToDegrees(MathF.Atan(getCameraVerticalFOVRatio()));

    /// <summary>The tangent of half the horizontal field of view.</summary>
    public float getCameraHorizontalFOVRatio() => MathF.Tan(float.DegreesToRadians(getCameraHorizontalFOV() / 2));

    public float getCameraVerticalFOVRatio() => getCameraHorizontalFOVRatio() / getCameraAspect();

    public float getCameraFocalLength() => Device.focalLength;

    /// <summary>In the unit of <see cref="getCameraFocalLength"/>.</summary>
    public float getCameraSensorWidth() => 2 * getCameraFocalLength() * getCameraHorizontalFOVRatio();

    public float getCameraSensorHeight() => 2 * getCameraFocalLength() * getCameraVerticalFOVRatio();
}
