namespace Sounds;

/// <summary>
/// The hollow wood below a string: a few strong modes of its air and its top, then many weak ones. It gives every tone of
/// an instrument another colour, which is what tells it from a machine.
/// </summary>
public sealed class Soundbox
{
    public static readonly Soundbox
        Lute = new(seed: 3, dryPart: 0.35, bright: 2600, (104, 14, 0.7), (196, 20, 1), (277, 22, 0.6), (383, 24, 0.7)),
        Harp = new(seed: 8, dryPart: 0.5, bright: 3200, (142, 12, 0.6), (211, 16, 0.8), (330, 18, 0.5)),
        Cello = new(seed: 5, dryPart: 0.3, bright: 700, (98, 5, 1), (172, 7, 0.9), (221, 8, 1), (312, 9, 0.7)),
        Viola = new(seed: 6, dryPart: 0.3, bright: 1000, (196, 5, 1), (289, 7, 1), (400, 8, 0.9), (520, 9, 0.7));

    private readonly Body box;
    private readonly double dryPart, bright;

    private Soundbox(int seed, double dryPart, double bright, params (double Hertz, double Sharp, double Gain)[] strong)
    {
        (this.dryPart, this.bright) = (dryPart, bright);
        var random = new Random(seed);
        var modes = strong.Select((mode, place) => Resonance(mode.Hertz, mode.Sharp, mode.Gain * (place % 2 == 0 ? 1 : -1))).ToList();
        for (var hertz = strong[^1].Hertz * 1.22; hertz < 7500; hertz *= 1.1 + 0.08 * random.NextDouble())
        {
            var far = Math.Log2(hertz / bright);
            var gain = 0.5 * (0.5 + random.NextDouble()) * (far < 0 ? Math.Exp(-0.25 * far * far) : Math.Exp(-1.1 * far * far));
            modes.Add(Resonance(hertz, 10 + 10 * random.NextDouble(), gain * (random.Next(2) * 2 - 1)));
        }
        box = new Body(modes);
    }

    public float[] Around(float[] strings) =>
        box.Ring(strings, strings.Length / (double)Wave.Rate).Plus(((float[])strings.Clone()).LowPass(bright * 1.5), gain: dryPart);

    /// <summary>A mode that answers its own tone with the given gain, however sharply it is tuned.</summary>
    private static Mode Resonance(double hertz, double sharp, double gain)
    {
        var mode = new Mode(hertz, 2.2 * sharp / hertz, gain);
        return mode with { Gain = gain * 2 * (1 - mode.Fall) };
    }
}
