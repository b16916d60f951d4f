namespace Sounds;

/// <summary>A state-variable filter. It stays stable while its cutoff is swept.</summary>
public struct Filter
{
    private double g;
    private double damping;
    private double scale;
    private double first;
    private double second;

    /// <param name="width">Octaves around the corner for a band; 1.4 is neither dull nor ringing for the others.</param>
    public void Tune(double hertz, double width = 1.4)
    {
        g = Math.Tan(Math.PI * Math.Clamp(hertz, 5, Wave.Rate * 0.49) / Wave.Rate);
        damping = width;
        scale = 1 / (1 + g * (g + damping));
    }

    public (double Low, double Band, double High) Next(double input)
    {
        var high = (input - (g + damping) * first - second) * scale;
        var band = g * high + first;
        var low = g * band + second;
        first = g * high + band;
        second = g * band + low;
        return (low, band * damping, high);
    }
}

public static class Filters
{
    public static float[] LowPass(this float[] wave, double hertz, double width = 1.4) =>
        Each(wave, hertz, width, static bands => bands.Low);

    public static float[] HighPass(this float[] wave, double hertz, double width = 1.4) =>
        Each(wave, hertz, width, static bands => bands.High);

    public static float[] BandPass(this float[] wave, double hertz, double width) => Each(wave, hertz, width, static bands => bands.Band);

    /// <summary>Applies a band-pass whose frequency changes over time, for whooshes and gusts.</summary>
    public static float[] Swept(this float[] wave, Func<double, double> hertzAt, double width)
    {
        var filter = new Filter();
        for (var i = 0; i < wave.Length; i++)
        {
            if (i % 16 == 0)
                filter.Tune(hertzAt(i / (double)Wave.Rate), width);
            wave[i] = (float)filter.Next(wave[i]).Band;
        }
        return wave;
    }

    private static float[] Each(float[] wave, double hertz, double width, Func<(double Low, double Band, double High), double> pick)
    {
        var filter = new Filter();
        filter.Tune(hertz, width);
        for (var i = 0; i < wave.Length; i++)
            wave[i] = (float)pick(filter.Next(wave[i]));
        return wave;
    }
}
