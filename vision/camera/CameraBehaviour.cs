namespace Tarvel;

/// <summary>
/// The camera's input mode. Only the live camera is supported; <see cref="CameraConfig"/> chooses its source.
/// </summary>
public enum VexilCamMode
{
    LIVE_CAMERA = 0,
    ARKIT_VIDEO = 1,
    DEBUG_STILL_IMAGE = 2,
    DEBUG_SPLIT_VIDEO_DIRECTORY = 3,
    DEBUG_SPLIT_VIDEO_TUM = 4,
    DEBUG_ENGINE_VIDEO = 5,
}

/// <summary>The pipeline's first and last step: hands the newest camera frame to the engine, and at the end shows it.</summary>
public sealed partial class CameraBehaviour : BaseBehaviour
{
    private const float Gravity = 9.81f;

    private static readonly Logger logger = Logging.GetLogger(typeof(CameraBehaviour));

    private readonly Dictionary<FrameId, long> frameCreationTimes = [];
    private DeviceSensorData sensorData;
    private bool cameraPaused;

    public static CameraBehaviour Instance => SceneInstance<CameraBehaviour>.Get();

    public PresetCaptureFormatType cameraCaptureFormat { get; set; } = PresetCaptureFormatType.MEDIUM_30FPS;

    public PresetCaptureFormatType cameraCaptureFormatFallback { get; set; } = PresetCaptureFormatType.SMALL_30FPS;

    public VexilCamMode cameraOutputFromWhere { get; set; }

    /// <summary>The camera to open; the first if there are not so many.</summary>
    public int autoSelectDeviceId { get; set; }

    /// <summary>Switch this off to call <see cref="InitializeCamera"/> with a permission dialog of your own.</summary>
    public bool InitializeCameraImmediately { get; set; } = true;

    /// <summary>Null while the component is not started.</summary>
    public VexilCam? VexilCam { get; private set; }

    /// <summary>The frame that the last hand-over gave to the engine, or <see cref="FrameId.NoFrame"/>.</summary>
    public FrameId CurrentFrameId { get; set; } = FrameId.NoFrame;

    /// <summary>Keep every frame's timestamp for <see cref="GetFrameCreationTime"/>, until shutdown.</summary>
    public bool RecordFrameCreations { get; set; }

    /// <summary>Asks for the permission and starts capturing.</summary>
    /// <param name="onComplete">Called once, with whether the camera runs.</param>
    public void InitializeCamera(Action<Action<bool>> onShowRationaleToUser, Action<bool> onComplete) =>
        VexilCam!.handleCameraPermissions(
            onShowRationaleToUser,
            hasPermission =>
            {
                var isCapturing = false;
                try
                {
                    isCapturing = TryStartCapture(hasPermission);
                }
                finally
                {
                    onComplete(isCapturing);
                }
            }
        );

    /// <summary>
    /// Drops all frames but the newest, and hands that to the engine. It stays queued until <see cref="ExecuteCameraPreview"/>.
    /// </summary>
    public void ExecuteVexilV(out FrameId frameId)
    {
        var camera = VexilCam!;
        while (camera.getAvailableFrameCount() > 1)
            camera.discardOldestFrame();
        frameId = CurrentFrameId = FrameId.NoFrame;
        if (cameraPaused || camera.getAvailableFrameCount() == 0)
            return;

        var format = camera.getOldestFrameRaw(out var pixels).ToVexilVFrameFormat();
        var preset = camera.getActivePresetFormat()!;
        var device = camera.getActiveDevice()!;
        ReadSensors(camera);
        frameId = CurrentFrameId = VexilV.ProvideInputFrame(
            format,
            pixels,
            preset.width,
            preset.height,
            device.imageOrigin,
            device.horizontallyMirrored,
            device.focalLength,
            camera.getCameraSensorWidth(),
            camera.getCameraSensorHeight(),
            camera.getOldestFrameTimestamp(),
            sensorData
        );
        if (RecordFrameCreations)
            frameCreationTimes.Add(frameId, camera.getOldestFrameTimestamp());
    }

    /// <summary>The capture timestamp in milliseconds, or -1 if none was recorded.</summary>
    public long GetFrameCreationTime(FrameId frameId) => frameCreationTimes.GetValueOrDefault(frameId, -1);

    /// <summary>What was sent with the last frame.</summary>
    public DeviceSensorData getSensorData() => sensorData;

    public void PauseVideo() => cameraPaused = true;

    public void UnpauseVideo() => cameraPaused = false;

    protected override void Startup()
    {
        SceneInstance<CameraBehaviour>.Set(this);
        VexilCam = Object.Add<VexilCam>();
        if (cameraOutputFromWhere == VexilCamMode.ARKIT_VIDEO)
            VexilCam.setArKitMode();
        else if (cameraOutputFromWhere == VexilCamMode.DEBUG_ENGINE_VIDEO)
            VexilCam.provideEngineVideo(path: "", horizontalFov: 0);
        else
            cameraOutputFromWhere = VexilCamMode.LIVE_CAMERA;
        VexilCam.create();

        if (!InitializeCameraImmediately)
            return;
        logger.LogWarning(
            "CameraBehaviour: Initialising the camera immediately goes against Android's recommended usage guidelines as you can't supply the user with UI.  Instead call InitializeCamera manually with some UI."
        );
        InitializeCamera(static answer => answer(true), static _ => { });
    }

    protected override void Shutdown()
    {
        VexilCam!.Destroy();
        // At once, so that the vision object can start again in the same frame.
        VexilCam.DestroyNow();
        VexilCam = null;
        frameCreationTimes.Clear();
        DestroyPreview();
    }

    private bool TryStartCapture(bool hasPermission)
    {
        var camera = VexilCam!;
        if (!hasPermission)
        {
            logger.LogWarning("CameraBehaviour: Unable to get permissions for VexilCam - cannot start");
            return false;
        }
        if (!camera.activate())
        {
            logger.LogError("CameraBehaviour: Error activating VexilCam - cannot start");
            return false;
        }
        if (!camera.selectDevice(autoSelectDeviceId < camera.getDevices().Count ? autoSelectDeviceId : 0))
        {
            logger.LogError("CameraBehaviour: Error selecting default camera - cannot start");
            return false;
        }

        try
        {
            camera.selectVideoFormat(PresetCaptureFormat.GetPresetCaptureFormat(cameraCaptureFormat));
        }
        catch (Exception)
        {
            camera.selectVideoFormat(PresetCaptureFormat.GetPresetCaptureFormat(cameraCaptureFormatFallback));
        }
        return camera.startCapture(() =>
        {
            if (!RenderCameraOutput)
                return;
            CreateCameraOutputTexture();
            PositionCameraOutput();
        });
    }

    // A value that is not available keeps its last reading.
    private void ReadSensors(VexilCam camera)
    {
        var sensors = World.Get<MotionSensors>();
        sensorData.gyroStatus = SensorState.UNAVAILABLE;
        if (sensors.HasGyroscope)
        {
            sensors.IsGyroscopeEnabled = true;
            var attitude = sensors.Attitude;
            sensorData.gyroStatus = attitude == default ? SensorState.AVAILABLE_PENDING : SensorState.AVAILABLE_READY;
            // The platform's axes are right-handed with z up; the scene's are left-handed with y up.
            var inScene = Quaternion.About(Vector3.UnitX, 90) * new Quaternion(attitude.X, attitude.Y, -attitude.Z, -attitude.W);
            if (sensorData.gyroStatus == SensorState.AVAILABLE_READY)
                sensorData.deviceOrientation = new Matrix33d(inScene, camera);
        }

        sensorData.accelerometerStatus = sensors.HasAccelerometer ? SensorState.AVAILABLE_READY : SensorState.UNAVAILABLE;
        if (!sensors.HasAccelerometer)
            return;
        var acceleration = sensors.UserAcceleration * new Vector3(-1, -1, 1) * Gravity;
        sensorData.deviceLinearAcceleration = new Vector3dDeviceSpace(acceleration, camera);
        sensorData.deviceAngularSpeed = new Vector3dDeviceSpace(sensors.RotationRate, camera);
    }
}
