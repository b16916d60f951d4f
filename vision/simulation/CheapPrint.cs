namespace Tarvel.Vision;

/// <summary>Makes the picture of a card look like the work of a cheap printer: greyish paper, pale ink and a visible halftone.</summary>
public static class CheapPrint
{
    private const float DotPitchPixels = 4.5f;
    private const float HalftoneStrength = 0.35f;

    /// <summary>The brightness of paper and of full ink.</summary>
    private const float Paper = 0.88f;
    private const float Ink = 0.22f;

    public static RgbaImage Apply(RgbaImage picture)
    {
        var printed = new RgbaImage(picture.Width, picture.Height);
        for (var i = 0; i < picture.Pixels.Length; i++)
        {
            var pixel = i / 4;
            var wanted = picture.Pixels[i] / 255f;
            // Ink covers a cell of the halftone from its middle outwards.
            var isCovered = wanted < Threshold(pixel % picture.Width, pixel / picture.Width);
            var tone = float.Lerp(wanted, isCovered ? 0 : 1, HalftoneStrength);
            printed.Pixels[i] = i % 4 == 3 ? byte.MaxValue : (byte)(255 * float.Lerp(Ink, Paper, tone));
        }
        return printed;
    }

    private static float Threshold(int x, int y)
    {
        var (u, v) = ((x + y) / DotPitchPixels, (x - y) / DotPitchPixels);
        return 0.5f + 0.24f * (MathF.Cos(MathF.Tau * u) + MathF.Cos(MathF.Tau * v));
    }
}
