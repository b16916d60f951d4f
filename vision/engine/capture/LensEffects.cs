using OpenCvSharp;

namespace Tarvel.Vision;

/// <summary>Blurs, darkens and compresses rendered frames, and adds noise. The same frame number always gets the same noise.</summary>
public sealed class LensEffects
{
    /// <summary>The noise is generated once, this many pixels longer than a frame. Each frame reads it from another offset.</summary>
    private const int SparePixels = 4099;

    /// <summary>By how many pixels that offset moves from one frame to the next.</summary>
    private const int OffsetStepPixels = 1543;

    /// <summary>Levels of the stored noise for one standard deviation.</summary>
    private const double NoiseScale = 32;
    private const double NoiseMean = 128;

    private byte[] noise = [];

    public void Apply(RgbaImage frame, Lens lens, long frameNumber)
    {
        using var image = frame.AsMat();
        if (lens.BlurPixels > 0)
            Cv2.GaussianBlur(image, image, default, lens.BlurPixels);

        var pixelCount = frame.Width * frame.Height;
        if (noise.Length != 4 * (pixelCount + SparePixels))
            noise = CreateNoise(pixelCount + SparePixels);
        var start = (int)(frameNumber * OffsetStepPixels % SparePixels);
        using var allNoise = Mat.FromPixelData(1, pixelCount + SparePixels, MatType.CV_8UC4, noise);
        using var part = allNoise.ColRange(start, start + pixelCount);
        using var frameNoise = part.Reshape(4, frame.Height);
        var gain = lens.Noise / NoiseScale;
        Cv2.AddWeighted(image, lens.Exposure, frameNoise, gain, -NoiseMean * gain, image);
        Cv2.BitwiseOr(image, new Scalar(0, 0, 0, byte.MaxValue), image);
        if (lens.JpegQuality > 0)
            Compress(image, lens.JpegQuality);
    }

    private static void Compress(Mat image, int quality)
    {
        using var colours = image.CvtColor(ColorConversionCodes.RGBA2BGR);
        using var decoded = Cv2.ImDecode(colours.ImEncode(".jpg", [(int)ImwriteFlags.JpegQuality, quality]), ImreadModes.Color);
        Cv2.CvtColor(decoded, image, ColorConversionCodes.BGR2RGBA);
    }

    // The same in all channels, so that the luminance gets all of it.
    private static byte[] CreateNoise(int pixelCount)
    {
        var random = new Random(Seed: 1);
        var bytes = new byte[4 * pixelCount];
        for (var i = 0; i < pixelCount; i++)
        {
            var nearlyGaussian = 2 * (random.NextDouble() + random.NextDouble() + random.NextDouble() - 1.5);
            bytes.AsSpan(4 * i, 4).Fill((byte)(NoiseMean + nearlyGaussian * NoiseScale + 0.5));
        }
        return bytes;
    }
}
