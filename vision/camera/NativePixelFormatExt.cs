namespace Tarvel;

public static class NativePixelFormatExt
{
    public static FrameFormat ToVexilVFrameFormat(this VexilCam.NativePixelFormat vexilCamFormat) =>
        vexilCamFormat switch
        {
            VexilCam.NativePixelFormat.U8_BGRA => FrameFormat.BGRA8,
            VexilCam.NativePixelFormat.U8_RGBA => FrameFormat.RGBA8,
            VexilCam.NativePixelFormat.U8_YUV => FrameFormat.YUV,
            VexilCam.NativePixelFormat.U8_ARGB => FrameFormat.ARGB8,
            _ => throw new NotSupportedException($"Unsupported VexilCam native pixel format: {vexilCamFormat}"),
        };
}
