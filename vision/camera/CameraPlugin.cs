using Tarvel.Vision;

namespace Tarvel;

/// <summary>
/// Offers a frame source as a desktop's one camera. Under a running clock a thread captures; under a manual clock each
/// frame is made when it is due and asked for, so that tests are repeatable.
/// </summary>
public sealed class CameraPlugin(IFrameSource source) : ICameraPlugin
{
    public const string Permission = "camera";

    /// <summary>Only its ratio to the sensor's size matters, and that follows from the field of view.</summary>
    private const float FocalLengthMillimetres = 4;

    private readonly World world = World.Current;
    private PresetCaptureFormat format = PresetCaptureFormat.MEDIUM_30FPS;
    private CaptureSession? session;
    private CaptureSession? stoppedSession;
    private bool isAvailable;

    private DevicePlatform Device => world.Get<DevicePlatform>();

    private CapturedFrame Oldest => session?.Oldest ?? throw new InvalidOperationException("The camera has no frame");

    public bool hasCameraPermission() => Device.HasPermission(Permission);

    public bool shouldShowRequestCameraPermissionRationale() => Device.ShouldShowPermissionRationale(Permission);

    public void requestCameraPermission() => Device.RequestPermission(Permission);

    public bool isWaitingForUserResponse() => Device.IsWaitingForUserResponse();

    public void refreshCameras() => isAvailable = OpenCv.TryLoad() && source.IsAvailable;

    public int getCameraCount() => isAvailable ? 1 : 0;

    public string getCameraName(int cameraIndex) => source.Name;

    /// <summary>Never, even for a webcam: no source mirrors its frames.</summary>
    public bool isCameraFrontFacing(int cameraIndex) => false;

    public float getCameraFocalLength(int cameraIndex) => FocalLengthMillimetres;

    public int getRawCameraOrientation(int cameraIndex) => 0;

    public int getCurrentDisplayOrientation() => 0;

    public IReadOnlyList<NativeVideoFormat> getVideoFormats(int cameraIndex) =>
        [
            .. PresetCaptureFormat.CAPTURE_FORMAT_PRESETS.Select(preset => new NativeVideoFormat(
                preset.width,
                preset.height,
                preset.fps,
                source.HorizontalFieldOfView
            )),
        ];

    public bool selectCamera(int cameraIndex) => cameraIndex >= 0 && cameraIndex < getCameraCount();

    public void setVideoFormat(int nativeFormatIndex) => format = PresetCaptureFormat.CAPTURE_FORMAT_PRESETS[nativeFormatIndex];

    public bool startCapture()
    {
        stopCapture();

        // A stalled read of the last session may still be using the source.
        if (stoppedSession is not { IsClosed: false } && source.Open(format))
            session = new CaptureSession(world, source, format);
        return session is not null;
    }

    public void stopCapture()
    {
        if (session is null)
            return;
        session.Stop();
        stoppedSession = session;
        session = null;
    }

    public int getAvailableFrameCount() => session?.CountFrames() ?? 0;

    public void discardOldestFrame() => session?.DiscardOldest();

    public ReadOnlyMemory<byte> getOldestFrameYUV(int width, int height) => Oldest.Nv21;

    public ReadOnlyMemory<byte> getOldestFrameRGBA(int width, int height) => Oldest.Rgba.Pixels;

    public long getOldestFrameTimestamp() => Oldest.TimestampMilliseconds;

    /// <summary>False: a webcam focuses by itself, and a recording cannot.</summary>
    public bool startAutoFocus() => false;

    public bool enterContinousVideoMode() => true;

    public void destroy() => stopCapture();
}
