namespace Tarvel;

/// <summary>The layout of the pixels that are handed to the engine.</summary>
public enum FrameFormat
{
    RGBA8 = 0,
    BGRA8 = 1,

    /// <summary>NV21: the luminance plane, then V and U interleaved at half the resolution.</summary>
    YUV = 2,
    ARGB8 = 3,
}
