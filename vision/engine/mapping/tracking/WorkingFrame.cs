namespace Tarvel.Vision;

/// <summary>A frame at the size at which the mapper works. All pixel positions in the mapper refer to this size.</summary>
/// <param name="Scale">The camera's pixels for each of these.</param>
internal sealed record WorkingFrame(FrameId Id, GrayImage Image, CameraIntrinsics Camera, float Scale)
{
    private const int MaxWidth = 960;

    /// <summary>The pixels are valid only while the input frame is retained.</summary>
    public static WorkingFrame From(InputFrame frame)
    {
        var level = 0;
        while (frame.Image.Width >> level > MaxWidth)
            level++;
        float scale = 1 << level;
        var (focalX, focalY, centreX, centreY) = frame.Intrinsics;
        var camera = new CameraIntrinsics(focalX / scale, focalY / scale, centreX / scale, centreY / scale);
        return new WorkingFrame(frame.Id, frame.GetLevel(level), camera, scale);
    }

    /// <summary>A copy that owns its pixels.</summary>
    public WorkingFrame Copy() =>
        this with
        {
            Image = new GrayImage(Image.Width, Image.Height, Image.Pixels[..(Image.Width * Image.Height)]),
        };
}
