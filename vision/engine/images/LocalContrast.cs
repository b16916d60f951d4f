using OpenCvSharp;

namespace Tarvel.Vision;

/// <summary>Takes the lighting out of an image, so that a card under glare or in shadow compares with its stored picture.</summary>
internal static class LocalContrast
{
    public const int Mean = 128;

    private const double Gain = 48;

    /// <summary>In grey levels. Keeps sensor noise in a flat area from being raised to full contrast.</summary>
    private const double NoiseFloor = 4;

    private static readonly Size Neighbourhood = new(9, 9);

    /// <summary>A copy in which every neighbourhood has the same mean and about the same contrast.</summary>
    public static GrayImage Normalise(GrayImage image)
    {
        using var source = image.AsMat();
        using var detail = new Mat();
        using var local = new Mat();
        source.ConvertTo(detail, MatType.CV_32FC1);
        // A slight blur makes a sharp and a defocused view alike.
        Cv2.GaussianBlur(detail, detail, new Size(3, 3), 0);
        Cv2.Blur(detail, local, Neighbourhood);
        Cv2.Subtract(detail, local, detail);

        Cv2.Multiply(detail, detail, local);
        Cv2.Blur(local, local, Neighbourhood);
        local.ConvertTo(local, MatType.CV_32FC1, beta: NoiseFloor * NoiseFloor);
        Cv2.Sqrt(local, local);
        Cv2.Divide(detail, local, detail);

        var result = new GrayImage(image.Width, image.Height);
        using var destination = result.AsMat();
        detail.ConvertTo(destination, MatType.CV_8UC1, Gain, Mean);
        return result;
    }
}
