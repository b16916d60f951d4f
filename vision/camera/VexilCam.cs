using Tarvel.Vision;

namespace Tarvel;

/// <summary>
/// Owns the device's camera. The order of use is <see cref="create"/>, <see cref="handleCameraPermissions"/>,
/// <see cref="activate"/>, <see cref="selectDevice"/>, <see cref="selectVideoFormat"/>, <see cref="startCapture"/>.
/// </summary>
public sealed partial class VexilCam : Component
{
    /// <summary>By how much a camera's rate may differ from a preset's.</summary>
    public const int FPS_THRESHOLD = 2;

    private const string UnknownCameraModel = "Unknown Android camera";

    private static readonly Logger logger = Logging.GetLogger(typeof(VexilCam));

    private ICameraPlugin? plugin;
    private CaptureDevice[] devices = [];
    private CaptureDevice? activeDevice;
    private PresetCaptureFormat? activePresetFormat;
    private DetectedCaptureFormat? activeFormat;
    private bool isDuplicate;

    public bool created => plugin is not null;

    public bool activated { get; private set; }

    public bool captureActive { get; private set; }

    private ICameraPlugin Plugin => plugin ?? throw new InvalidOperationException("VexilCam: create() has not been called");

    /// <summary>Whether the vision engine runs on this device. The first call loads its native library.</summary>
    public static bool isSupported() => NativeHelpers.Instance.GetNativeArchitecture() == NativeArchitecture.ARM && OpenCv.TryLoad();

    public bool create()
    {
        plugin = World.Get<CameraPlugins>().Create();
        return true;
    }

    /// <summary>
    /// Lists the cameras and makes the preview material, which is black until the first frame. False before <see cref="create"/>.
    /// </summary>
    public bool activate()
    {
        if (!created)
            return false;
        refreshDevices();
        cameraOutputMaterial ??= new Material(VexilCamResources.Instance.previewBlack) { Blend = Blend.Replace };
        activated = true;
        return true;
    }

    /// <summary>Asks for the permission if it is lacking. Both callbacks may be called before this returns.</summary>
    /// <param name="onShowRationaleToUser">Explains why the camera is needed, and passes on whether the player agrees to be asked.</param>
    public void handleCameraPermissions(Action<Action<bool>> onShowRationaleToUser, Action<bool> onComplete)
    {
        Run(Steps());

        IEnumerator<Wait?> Steps()
        {
            if (hasCameraPermission())
            {
                onComplete(true);
                yield break;
            }
            if (shouldShowRequestCameraPermissionRationale())
            {
                var answer = new WaitForCallback<bool>(onShowRationaleToUser);
                yield return answer;
                if (!answer.Result)
                {
                    onComplete(false);
                    yield break;
                }
            }
            Plugin.requestCameraPermission();
            while (Plugin.isWaitingForUserResponse())
                yield return null;
            onComplete(hasCameraPermission());
        }
    }

    public bool hasCameraPermission() => Plugin.hasCameraPermission();

    public bool shouldShowRequestCameraPermissionRationale() => Plugin.shouldShowRequestCameraPermissionRationale();

    public void refreshDevices()
    {
        Plugin.refreshCameras();
        devices = [.. Enumerable.Range(0, Plugin.getCameraCount()).Select(ReadDevice)];
    }

    /// <summary>
    /// Asks the system whether a camera is still there. Unlike <see cref="refreshDevices"/> it keeps the list of devices.
    /// </summary>
    public bool IsPluggedIn()
    {
        Plugin.refreshCameras();
        return Plugin.getCameraCount() > 0;
    }

    public IReadOnlyList<CaptureDevice> getDevices() => devices;

    public CaptureDevice? getActiveDevice() => activeDevice;

    /// <summary>Stops a running capture. If the plug-in refuses, no camera is active.</summary>
    public bool selectDevice(int deviceId)
    {
        if (captureActive)
            stopCapture();
        activeDevice = Plugin.selectCamera(deviceId) ? devices[deviceId] : null;
        return activeDevice is not null;
    }

    /// <summary>Stops a running capture, and takes the camera's first format that matches.</summary>
    /// <exception cref="InvalidOperationException">None matches. The active format stays.</exception>
    public void selectVideoFormat(PresetCaptureFormat preset)
    {
        if (captureActive)
            stopCapture();
        activeFormat =
            activeDevice?.supportedFormats.FirstOrDefault(format => format.presetEquivalent.id == preset.id)
            ?? throw new InvalidOperationException("VexilCam: Active device does not supported chosen format");
        activePresetFormat = preset;
        Plugin.setVideoFormat(activeFormat.nativeFormatId);
    }

    public DetectedCaptureFormat? getActiveFormat() => activeFormat;

    public PresetCaptureFormat? getActivePresetFormat() => activePresetFormat;

    public bool SupportsSelectingCaptureFormat() => true;

    /// <param name="onVideoFormatDetected">Called before this returns, unless the plug-in refuses.</param>
    public bool startCapture(Action? onVideoFormatDetected)
    {
        ForgetOldestFrame();
        if (!Plugin.startCapture())
            return false;
        captureActive = true;
        onVideoFormatDetected?.Invoke();
        return true;
    }

    public void stopCapture()
    {
        ForgetOldestFrame();
        Plugin.stopCapture();
        captureActive = false;
    }

    public bool StartAutoFocus() => Plugin.startAutoFocus();

    public bool EnterContinuousVideoMode() => Plugin.enterContinousVideoMode();

    /// <summary>Releases the camera and the preview material. The component itself stays on its object.</summary>
    public new void Destroy()
    {
        if (captureActive)
            stopCapture();
        cameraOutputMaterial = null;
        activated = false;
        plugin?.destroy();
        plugin = null;
    }

    protected override void OnCreated()
    {
        var state = World.Get<WorldState>();
        isDuplicate = state.singletonCheck;
        if (isDuplicate)
            throw new VexilVException("Multiple instances of VexilCam detected in scene");
        state.singletonCheck = true;
    }

    protected override void OnDestroyed()
    {
        Destroy();
        if (isDuplicate)
            return;
        var state = World.Get<WorldState>();
        if (!state.singletonCheck)
            throw new VexilVException("VexilCam destroyed twice!");
        state.singletonCheck = false;
    }

    private CaptureDevice ReadDevice(int index)
    {
        var formats = new List<DetectedCaptureFormat>();
        foreach (var (nativeFormatId, native) in (Plugin.getVideoFormats(index) ?? []).Index())
        {
            var fieldOfView =
                native.horizontalFieldOfView != 0
                    ? native.horizontalFieldOfView
                    : getCameraHorizontalFieldOfViewFromModel(UnknownCameraModel);
            foreach (var preset in PresetCaptureFormat.CAPTURE_FORMAT_PRESETS)
                if (native.width == preset.width && native.height == preset.height && Math.Abs(native.maxFps - preset.fps) <= FPS_THRESHOLD)
                    formats.Add(new DetectedCaptureFormat(preset, fieldOfView, nativeFormatId));
        }

        var frontFacing = Plugin.isCameraFrontFacing(index);
        return new CaptureDevice(
            index,
            Plugin.getCameraName(index),
            frontFacing,
            ImageOrigin.TOP_LEFT,
            horizontallyMirrored: frontFacing,
            Plugin.getRawCameraOrientation(index),
            Plugin.getCameraFocalLength(index),
            formats
        );
    }

    private sealed class WorldState
    {
        public bool singletonCheck;
    }
}
