namespace Sounds;

/// <summary>
/// Plucked and bowed gut strings. The <see cref="Soundbox"/> is applied to the whole part afterwards.
/// </summary>
public static class Strings
{
    private const double Stiffness = 3e-5;

    /// <param name="position">The plucking position, as a fraction of the string's length. Near the end sounds
    /// thin.</param>
    public static float[] Plucked(double hertz, double strength, Random random, double seconds = 3, double position = 0.22)
    {
        // A firm finger slips off at once and leaves the highs in; a gentle one rounds them.
        var bright = (1500 + 4500 * strength) * Math.Pow(hertz / 220, 0.3);
        var skew = 0.00025 + 0.0003 * random.NextDouble();
        var modes = new List<Mode>();
        for (var k = 1; k * hertz < 9000; k++)
        {
            var tone = hertz * k * Math.Sqrt(1 + Stiffness * k * k);
            var ring = 1 / (0.16 + tone * 0.00042 + tone * tone * 6e-8);
            var gain = Math.Sin(Math.PI * k * position) / k / (1 + Math.Pow(tone / bright, 2));
            // The string vibrates in two planes, which decay at different rates and beat slowly.
            modes.Add(new Mode(tone, ring, gain * 0.7));
            modes.Add(new Mode(tone * (1 + skew), ring * 1.8, gain * 0.3));
        }
        var finger = Wave.Noise(0.05, random).BandPass(500, 1).Shaped(t => Math.Exp(-t * 180) * Math.Min(1, t * 1500));
        return new Body(modes)
            .Ring([0.4f, 0.6f, 0.4f], seconds)
            .Plus(finger, gain: 0.07)
            .FadedOut(Math.Min(0.4, seconds / 3))
            .Times(strength);
    }

    /// <summary>
    /// Plays notes legato on one bow stroke. The string keeps vibrating between them, and only the first has an attack.
    /// </summary>
    public static float[] Bowed(IReadOnlyList<BowedTone> tones, Random random, double release = 0.3)
    {
        var lowest = tones.Min(tone => tone.Hertz);
        var highest = tones.Max(tone => tone.Hertz);
        var modes = new List<Mode>();
        for (var k = 1; k * highest < 8500; k++)
            modes.Add(new Mode(lowest * k * Math.Sqrt(1 + 1e-5 * k * k), 1.6 / (1 + 0.004 * k * k), 1));

        var end = tones[^1].End;
        var hand = new Hand(random);
        var current = 0;
        var pitch = tones[0].Hertz;
        var loudness = 0.0;
        double Follow(double t)
        {
            while (current < tones.Count - 1 && tones[current + 1].Start <= t)
                current++;
            var tone = tones[current];
            // The pitch glides within hundredths of a second, and the bow within tenths.
            pitch += 0.035 * (tone.Hertz - pitch);
            loudness += 0.012 * (tone.Swell(t) - loudness);
            return pitch / lowest * hand.Bend(t - tone.Start, tone.End - tone.Start, loudness);
        }

        var volume = new List<float>();
        return new Body(modes)
            .Bowed(
                end + release,
                // A slow bow would not excite the string, so its speed is constant and a volume envelope shapes the
                // notes.
                speedAt: t => 0.24 * Math.Min(1, 0.3 + t / 0.06),
                pressureAt: t =>
                {
                    volume.Add((float)loudness);
                    return t < end ? 0.005 + 0.009 * loudness : 0;
                },
                random,
                bendAt: Follow
            )
            .HighPass(Math.Min(60, lowest * 0.6))
            .Shaped(t =>
                volume[Math.Min((int)(t * Wave.Rate / Body.ControlSamples), volume.Count - 1)]
                * (t < end ? 1 : Math.Exp((end - t) * 5 / release))
            )
            .FadedOut(0.05);
    }

    /// <summary>The left hand: a slight pitch drift, and vibrato on long notes.</summary>
    private sealed class Hand(Random random)
    {
        private readonly double rate = 4.8 + 0.7 * random.NextDouble();
        private double drift;
        private double turn;

        public double Bend(double since, double length, double loudness)
        {
            drift += 0.003 * (0.01 * (random.NextDouble() * 2 - 1) - drift);
            turn += 2 * Math.PI * rate * Body.ControlSamples / Wave.Rate;
            var rocking = length < 0.45 ? 0 : Math.Clamp((since - 0.18) / 0.45, 0, 1);
            return 1 + drift + rocking * (0.0016 + 0.003 * loudness) * Math.Sin(turn);
        }
    }
}

/// <summary>
/// One note of a bow stroke: its times in seconds from the stroke's start, and its loudness at start, middle and end.
/// </summary>
public readonly record struct BowedTone(double Start, double End, double Hertz, double From, double Middle, double To)
{
    internal double Swell(double second)
    {
        var part = Math.Clamp((second - Start) / (End - Start), 0, 1);
        return part < 0.5 ? From + (Middle - From) * Math.Sin(Math.PI * part) : To + (Middle - To) * Math.Sin(Math.PI * part);
    }
}
