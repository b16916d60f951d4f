using System.Diagnostics.CodeAnalysis;
using OpenCvSharp;

namespace Tarvel.Vision;

/// <summary>Plays a video file once, at its own speed.</summary>
[SuppressMessage("Design", "CA1001", Justification = "Close disposes the capture")]
public sealed class VideoSource(string path, float horizontalFieldOfView) : IFrameSource
{
    private const double DefaultFps = 30;

    private VideoCapture? capture;
    private long grabbedCount;

    public string Name => Path.GetFileName(path);

    public bool IsAvailable => File.Exists(path);

    public float HorizontalFieldOfView => horizontalFieldOfView;

    public bool Open(PresetCaptureFormat format)
    {
        grabbedCount = 0;
        capture = new VideoCapture(path, VideoCaptureAPIs.FFMPEG);
        if (!capture.IsOpened())
            Close();
        return capture is not null;
    }

    public bool TryRead(double seconds, RgbaImage frame)
    {
        var index = (long)Math.Round(seconds * (capture!.Fps > 0 ? capture.Fps : DefaultFps));
        if (index < grabbedCount)
            return false;
        for (; grabbedCount <= index; grabbedCount++)
            if (!capture.Grab())
                return false;

        using var bgr = new Mat();
        if (!capture.Retrieve(bgr) || bgr.Empty())
            return false;
        frame.FillFromBgr(bgr);
        return true;
    }

    public void Close()
    {
        capture?.Dispose();
        capture = null;
    }
}
