namespace Tarvel;

/// <summary>A capture format as the plug-in reports it.</summary>
/// <param name="horizontalFieldOfView">In degrees; 0 when unknown.</param>
public readonly record struct NativeVideoFormat(int width, int height, int maxFps, float horizontalFieldOfView);

/// <summary>The platform's cameras. All calls come from the main thread; frames queue up until they are discarded.</summary>
public interface ICameraPlugin
{
    bool hasCameraPermission();

    bool shouldShowRequestCameraPermissionRationale();

    void requestCameraPermission();

    /// <summary>The system's permission dialog is still open.</summary>
    bool isWaitingForUserResponse();

    void refreshCameras();

    int getCameraCount();

    string getCameraName(int cameraIndex);

    bool isCameraFrontFacing(int cameraIndex);

    /// <summary>In any unit of length, and above 0.</summary>
    float getCameraFocalLength(int cameraIndex);

    /// <summary>The angle at which the sensor is mounted, in degrees.</summary>
    int getRawCameraOrientation(int cameraIndex);

    /// <summary>In degrees.</summary>
    int getCurrentDisplayOrientation();

    /// <summary>Null counts as none.</summary>
    IReadOnlyList<NativeVideoFormat>? getVideoFormats(int cameraIndex);

    bool selectCamera(int cameraIndex);

    void setVideoFormat(int nativeFormatIndex);

    bool startCapture();

    /// <summary>Drops the queued frames too.</summary>
    void stopCapture();

    int getAvailableFrameCount();

    void discardOldestFrame();

    /// <summary>NV21, valid until the frame is discarded or capture stops.</summary>
    ReadOnlyMemory<byte> getOldestFrameYUV(int width, int height);

    /// <summary>Valid until the frame is discarded or capture stops.</summary>
    ReadOnlyMemory<byte> getOldestFrameRGBA(int width, int height);

    /// <summary>In milliseconds.</summary>
    long getOldestFrameTimestamp();

    bool startAutoFocus();

    bool enterContinousVideoMode();

    void destroy();
}
