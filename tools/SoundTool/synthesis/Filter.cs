namespace Sounds;

/// <summary>A state-variable filter. It stays stable while its cutoff is swept.</summary>
public struct Filter
{
    private double g;
    private double damping;
    private double scale;
    private double first;
    private double second;

    /// <param name="width">The bandwidth in octaves. For low-pass and high-pass, 1.4 gives a flat response.</param>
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
