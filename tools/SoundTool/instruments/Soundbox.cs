namespace Sounds;

/// <summary>
/// The resonant body of a string instrument: a few strong modes of its air and top, then many weak ones. It colours each note
/// differently, which keeps it from sounding synthetic.
/// </summary>
public sealed class Soundbox
{
    public static readonly Soundbox Lute = new(seed: 3, bright: 2600, (104, 4, 0.6), (176, 5, 0.55), (262, 6, 0.5), (383, 7, 0.5));
    public static readonly Soundbox Harp = new(seed: 8, bright: 3200, (92, 3, 0.5), (142, 4, 0.6), (221, 5, 0.6), (330, 6, 0.5));
    public static readonly Soundbox Cello = new(seed: 9, bright: 1300, (98, 3, 0.55), (172, 4, 0.45), (226, 4, 0.5), (330, 5, 0.4));
    public static readonly Soundbox Viola = new(seed: 9, bright: 1800, (196, 3, 0.5), (289, 4, 0.5), (400, 5, 0.5), (520, 6, 0.4));

    private readonly Body box;

    private Soundbox(int seed, double bright, params (double Hertz, double Sharp, double Gain)[] strong)
    {
        var random = new Random(seed);
        // Neighbouring modes have opposite phases; otherwise they would cancel out between their frequencies.
        var modes = strong.Select((mode, index) => Resonance(mode.Hertz, mode.Sharp, mode.Gain * (index % 2 == 0 ? 1 : -1))).ToList();
        for (var hertz = strong[^1].Hertz * 1.22; hertz < 7500; hertz *= 1.1 + 0.08 * random.NextDouble())
        {
            // Above the cutoff frequency, the gain falls with every octave.
            var gain = 0.5 * (0.7 + 0.6 * random.NextDouble()) * Math.Min(1, Math.Pow(bright / hertz, 1.15));
            modes.Add(Resonance(hertz, 7 + 8 * random.NextDouble(), gain * (modes.Count % 2 == 0 ? 1 : -1)));
        }
        box = new Body(modes);
    }

    public float[] Around(float[] strings) => box.Ring(strings, strings.Length / (double)Wave.Rate);

    /// <summary>Creates a mode with the given gain at its own frequency, regardless of its sharpness.</summary>
    private static Mode Resonance(double hertz, double sharp, double gain)
    {
        var mode = new Mode(hertz, 2.2 * sharp / hertz, gain);
        return mode with { Gain = gain * 2 * (1 - mode.Fall) };
    }
}
