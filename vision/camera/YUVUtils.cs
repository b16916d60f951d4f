namespace Tarvel;

public static class YUVUtils
{
    /// <summary>One byte of luminance for each pixel, and two of chroma for every four.</summary>
    public static int getNV21ByteSize(int width, int height) => width * height + 2 * width * height / 4;
}
