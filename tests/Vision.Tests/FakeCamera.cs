/// <summary>A camera whose formats, mounting and frames a test sets. Its frames are black.</summary>
internal sealed class FakeCamera : ICameraPlugin
{
    /// <summary>
    /// Null stands for a camera that reports no format list.
    /// </summary>
    public NativeVideoFormat[]? Formats { get; init; } = [new(640, 480, 30, 60)];

    public int Mounting { get; init; }

    public int DisplayOrientation { get; init; }

    /// <summary>
    /// With 0, selectCamera refuses even the first index.
    /// </summary>
    public int CameraCount { get; init; } = 1;

    public bool RefusesCapture { get; init; }

    /// <summary>The timestamps of the queued frames.</summary>
    public Queue<long> Frames { get; } = [];

    public int? ChosenFormat { get; private set; }

    public bool IsCapturing { get; private set; }

    /// <summary>
    /// A queued frame is just its timestamp. The pixels are made when they are asked for.
    /// </summary>
    public void Capture(params long[] timestamps) => Array.ForEach(timestamps, Frames.Enqueue);

    public bool hasCameraPermission() => true;

    public bool shouldShowRequestCameraPermissionRationale() => false;

    public void requestCameraPermission() { }

    public bool isWaitingForUserResponse() => false;

    public void refreshCameras() { }

    public int getCameraCount() => CameraCount;

    public string getCameraName(int cameraIndex) => "Fake";

    public bool isCameraFrontFacing(int cameraIndex) => false;

    public float getCameraFocalLength(int cameraIndex) => 3;

    public int getRawCameraOrientation(int cameraIndex) => Mounting;

    public int getCurrentDisplayOrientation() => DisplayOrientation;

    public IReadOnlyList<NativeVideoFormat>? getVideoFormats(int cameraIndex) => Formats;

    /// <summary>
    /// Succeeds for indexes below CameraCount and remembers nothing, so the other answers are the
    /// same for each camera.
    /// </summary>
    public bool selectCamera(int cameraIndex) => cameraIndex < CameraCount;

    public void setVideoFormat(int nativeFormatIndex) => ChosenFormat = nativeFormatIndex;

    /// <summary>
    /// Assigns and returns the same value, so after a refusal the caller gets false and IsCapturing
    /// is false as well.
    /// </summary>
    public bool startCapture() => IsCapturing = !RefusesCapture;

    public void stopCapture() => IsCapturing = false;

    public int getAvailableFrameCount() => Frames.Count;

    /// <summary>
    /// Dequeue and Peek throw on an empty queue, so the code under test has to ask
    /// getAvailableFrameCount first.
    /// </summary>
    public void discardOldestFrame() => Frames.Dequeue();

    /// <summary>
    /// The buffer takes the size the caller passes, not that of the chosen format, and is new with
    /// each call.
    /// </summary>
    public ReadOnlyMemory<byte> getOldestFrameYUV(int width, int height) => new byte[YUVUtils.getNV21ByteSize(width, height)];

    public ReadOnlyMemory<byte> getOldestFrameRGBA(int width, int height) => new byte[width * height * 4];

    /// <summary>
    /// Peek leaves the frame in the queue until discardOldestFrame removes it.
    /// </summary>
    public long getOldestFrameTimestamp() => Frames.Peek();

    public bool startAutoFocus() => true;

    public bool enterContinousVideoMode() => true;

    public void destroy() { }
}
