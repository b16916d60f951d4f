namespace Tarvel;

/// <content>Inputs and controls that this build does not have. Test input comes through CameraPlugins.</content>
public sealed partial class VexilCam
{
    public enum InputMode
    {
        LIVE_CAMERA = 0,
        STILL_IMAGE = 1,
        SPLIT_VIDEO = 2,
        ENGINE_VIDEO = 3,
        ARKIT_VIDEO = 4,
    }

    public enum SimulatedPermissionsState
    {
        PreviouslyAccepted = 0,
        MustAskAndWillAccept = 1,
        MustAskAndWillRejectOnce = 2,
        MustAskAndWillRejectPermanently = 3,
        PreviouslyRejectedPermanently = 4,
        AcceptedButCameraFailsForOtherReason = 5,
    }

    public InputMode inputMode => InputMode.LIVE_CAMERA;

    public void setShutterSpeed(float shutterSpeed) { }

    public void setIso(float iso) { }

    /// <summary>Always false: only a test input would have readings.</summary>
    public bool getCurrentSensorReadings(out Quaternion attitude, out Vector3 acceleration)
    {
        attitude = Quaternion.Identity;
        acceleration = Vector3.Zero;
        return false;
    }

    public void setCurrentSensorReadings(Quaternion attitude, Vector3 acceleration) { }

    public void setSimulatedPermissionsState(SimulatedPermissionsState state, float userResponseDelay) { }

    public void provideStillImage(string path, float horizontalFov) =>
        logger.LogError("VexilCam: Cannot call provideStillImage() when not compiled with SUPPORT_TEST_MODES");

    public void provideSplitVideo(string path, int fps, float horizontalFov) => provideSplitVideo([], [], fps, horizontalFov);

    public void provideSplitVideo(IReadOnlyList<string> files, IReadOnlyList<long> timestamps, int fps, float horizontalFov) =>
        logger.LogError("VexilCam: Cannot call provideSplitVideo() when not compiled with SUPPORT_TEST_MODES");

    public void provideEngineVideo(string path, float horizontalFov) =>
        logger.LogError("VexilCam: Cannot call provideEngineVideo() when not compiled with SUPPORT_TEST_MODES");

    public void setArKitMode() => logger.LogError("VexilCam: Cannot call setArKitMode() when not compiled with SUPPORT_ARKIT_VIDEO");
}
