namespace Sounds;

/// <summary>Strings of gut: plucked with a finger or stroked with a bow. Their soundbox is laid around the whole part later.</summary>
public static class Strings
{
    private const double Stiffness = 3e-5;

    /// <param name="place">Where the finger pulls, as a part of the length; near the end sounds thin.</param>
    public static float[] Plucked(double hertz, double strength, Random random, double seconds = 3, double place = 0.22)
    {
        // A firm finger slips off at once and leaves the highs in; a gentle one rounds them.
        var bright = (900 + 2600 * strength) * Math.Pow(hertz / 220, 0.3);
        var skew = 0.00025 + 0.0003 * random.NextDouble();
        var modes = new List<Mode>();
        for (var k = 1; k * hertz < 9000; k++)
        {
            var tone = hertz * k * Math.Sqrt(1 + Stiffness * k * k);
            var ring = 1 / (0.16 + tone * 0.00042 + tone * tone * 6e-8);
            var gain = Math.Sin(Math.PI * k * place) / k / (1 + Math.Pow(tone / bright, 2));
            // It swings across and along the top; the two tire at different speeds and beat slowly.
            modes.Add(new Mode(tone, ring, gain * 0.7));
            modes.Add(new Mode(tone * (1 + skew), ring * 1.8, gain * 0.3));
        }
        var finger = Wave.Noise(0.05, random).BandPass(500, 1).Shaped(t => Math.Exp(-t * 180) * Math.Min(1, t * 1500));
        return new Body(modes).Ring([0.4f, 0.6f, 0.4f], seconds).Plus(finger, gain: 0.07).FadedOut(Math.Min(0.4, seconds / 3)).Times(strength);
    }

    /// <summary>One player's tone; the swell is its loudness over time. The bow takes a moment to catch the string.</summary>
    public static float[] Bowed(double hertz, double seconds, Func<double, double> swell, Random random, double release = 0.25)
    {
        var modes = new List<Mode>();
        for (var k = 1; k * hertz < 8000; k++)
            modes.Add(new Mode(hertz * k * Math.Sqrt(1 + 1e-5 * k * k), 1.6 / (1 + 0.004 * k * k), 1));
        var rate = 4.8 + 0.7 * random.NextDouble();
        var phase = random.NextDouble() * 6;
        var start = 0.2 + 0.3 * random.NextDouble();
        var drift = new Drift(random, 0.0008);
        return new Body(modes).Bowed(seconds + release,
                // A slow bow would only creep. Its speed stays where the string speaks, and the swell does the rest.
                speedAt: t => 0.24 * Math.Min(1, 0.3 + t / 0.06),
                pressureAt: t => t < seconds ? 0.005 + 0.009 * swell(t) : 0,
                random,
                bendAt: t => 1 + drift.Next() + (0.002 + 0.0025 * swell(t)) * Math.Sin(2 * Math.PI * rate * t + phase) * Math.Clamp((t - start) / 0.5, 0, 1))
            .HighPass(Math.Min(60, hertz * 0.6))
            .Shaped(t => Math.Min(1, t / 0.05) * (t < seconds ? swell(t) : swell(seconds) * Math.Exp((seconds - t) * 5 / release)))
            .FadedOut(0.05);
    }

    /// <summary>A hand is never still: a slow walk around the middle.</summary>
    private sealed class Drift(Random random, double width)
    {
        private double value;

        public double Next() => value += 0.003 * (width * 12 * (random.NextDouble() * 2 - 1) - value);
    }
}
