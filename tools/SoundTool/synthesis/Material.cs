namespace Sounds;

/// <summary>
/// The damping of a material. Each cycle loses the same share of its energy, so high modes decay first. A larger loss
/// sounds duller.
/// </summary>
/// <param name="Held">Extra damping of all modes by whatever holds the object, in 1 / seconds.</param>
public sealed record Material(double Loss, double Held = 0)
{
    public static readonly Material Softwood = new(0.03, 7);
    public static readonly Material Hardwood = new(0.018, 3);
    public static readonly Material Rosewood = new(0.0045);
    public static readonly Material Stone = new(0.009);
    public static readonly Material Bone = new(0.02);
    public static readonly Material Iron = new(0.0016);
    public static readonly Material Brass = new(0.0008);
    public static readonly Material ThinBrass = new(0.0022);
    public static readonly Material Glass = new(0.0009);

    /// <summary>
    /// Returns the seconds in which a mode decays by 60 dB, including air damping of high frequencies.
    /// </summary>
    public double Seconds(double hertz) => 1 / (Held + Loss * hertz / 2.2 + hertz * hertz * 4e-8);

    /// <summary>Modes at multiples of a lowest pitch.</summary>
    public Body Made(double hertz, params IEnumerable<(double Ratio, double Gain)> modes) =>
        new(modes.Select(mode => new Mode(hertz * mode.Ratio, Seconds(hertz * mode.Ratio), mode.Gain)));

    /// <summary>A bar that lies free at both ends, struck off its middle.</summary>
    public Body Bar(double hertz) => Made(hertz, (1, 1), (2.756, 0.7), (5.404, 0.5), (8.933, 0.35), (13.34, 0.2), (18.64, 0.12));

    /// <summary>A bar whose underside is carved until its overtones are a double octave and three octaves and a third.</summary>
    public Body CarvedBar(double hertz) => Made(hertz, (1, 1), (3.98, 0.45), (9.9, 0.3), (17.3, 0.2), (24.1, 0.1));

    /// <summary>A reed that is clamped at one end.</summary>
    public Body Tongue(double hertz) => Made(hertz, (1, 1), (6.267, 0.25), (17.55, 0.12), (34.39, 0.05));

    /// <summary>A bowl or a drinking glass: its rim swings in four, six, eight parts.</summary>
    public Body Bowl(double hertz) =>
        Made(hertz, (1, 1), (1.003, 0.4), (2.828, 0.3), (2.835, 0.15), (5.42, 0.16), (8.77, 0.08), (12.9, 0.04));

    /// <summary>A slab with sides of the given proportion, struck near a corner, where every mode answers.</summary>
    public Body Slab(double hertz, double proportion, int size = 5)
    {
        var lowest = 1 + proportion * proportion;
        return Made(
            hertz,
            from m in Enumerable.Range(1, size)
            from n in Enumerable.Range(1, size)
            let ratio = (m * m + n * n * proportion * proportion) / lowest
            select (ratio, Math.Sin(m * 0.7) * Math.Sin(n * 0.9) / Math.Sqrt(ratio))
        );
    }
}
