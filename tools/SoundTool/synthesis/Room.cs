namespace Sounds;

/// <summary>
/// A reverb: a feedback delay network with sixteen paths. Their lengths drift a little, so that no path rings on its
/// own.
/// </summary>
/// <param name="Metres">The size of the room.</param>
/// <param name="Seconds">The time in which low frequencies decay by 60 dB.</param>
/// <param name="Bright">The frequency that decays twice as fast.</param>
public sealed record Room(double Metres, double Seconds, double Bright)
{
    private const int Paths = 16;
    private const double SpeedOfSound = 343;

    /// <summary>The wooden box in which every effect sounds.</summary>
    public static readonly Room Box = new(2.6, 0.42, 4200);

    /// <summary>A panelled chamber for music.</summary>
    public static readonly Room Chamber = new(9, 1.7, 3600);

    /// <summary>Returns the track mixed with its reverb. The length is unchanged, so the track must leave room for the tail.</summary>
    public Track Around(Track dry, double wet) => Of(dry).Times(wet).Add(dry);

    /// <summary>Returns only the reverb of a track.</summary>
    public Track Of(Track dry)
    {
        var wet = new Track(dry.Length / (double)Wave.Rate);
        var random = new Random(Paths);
        var lines = new float[Paths][];
        var length = new double[Paths];
        var drift = new double[Paths];
        var gain = new double[Paths];
        var low = new double[Paths];
        for (var k = 0; k < Paths; k++)
        {
            // Spread evenly over two octaves; the small uneven part keeps echoes from falling together.
            length[k] = Metres / SpeedOfSound * Math.Pow(4, (k + 0.6 * random.NextDouble()) / Paths - 0.35) * Wave.Rate;
            drift[k] = 0.3 + 0.7 * random.NextDouble();
            gain[k] = Math.Pow(10, -3 * length[k] / Wave.Rate / Seconds);
            lines[k] = new float[(int)length[k] + 32];
        }
        // The coefficient of a one-pole filter that halves the decay time at the Bright frequency.
        var damp = new double[Paths];
        for (var k = 0; k < Paths; k++)
            damp[k] = Damping(gain[k], Bright);

        var smearLeft = new Diffuser(random);
        var smearRight = new Diffuser(random);
        Span<double> values = stackalloc double[Paths];
        var at = 0;
        var depth = 0.00012 * Wave.Rate;
        for (var i = 0; i < dry.Length; i++, at++)
        {
            var left = smearLeft.Next(dry.Left[i]);
            var right = smearRight.Next(dry.Right[i]);
            double sumLeft = 0;
            double sumRight = 0;
            for (var k = 0; k < Paths; k++)
            {
                var line = lines[k];
                var back = length[k] + depth * Math.Sin(i * drift[k] * (2 * Math.PI / Wave.Rate) + k);
                var whole = (int)back;
                var part = (float)(back - whole);
                var index = at % line.Length - whole;
                if (index < 0)
                    index += line.Length;
                var before = index == 0 ? line.Length - 1 : index - 1;
                var delayed = line[index] * (1 - part) + line[before] * part;
                low[k] += (1 - damp[k]) * (delayed * gain[k] - low[k]);
                values[k] = low[k];
                var sign = (k & 2) == 0 ? 1 : -1;
                if ((k & 1) == 0)
                    sumLeft += sign * low[k];
                else
                    sumRight += sign * low[k];
            }
            Mix(values);
            for (var k = 0; k < Paths; k++)
                lines[k][at % lines[k].Length] = (float)(values[k] + ((k & 1) == 0 ? left : right) * ((k & 4) == 0 ? 1 : -1));
            wet.Left[i] = (float)(sumLeft * 0.35);
            wet.Right[i] = (float)(sumRight * 0.35);
        }
        return wet;
    }

    private static double Damping(double gain, double bright)
    {
        // One pole a with |H(bright)| = gain: solves (1 - a)² = gain² (1 - 2a cos w + a²).
        var cos = Math.Cos(2 * Math.PI * bright / Wave.Rate);
        var g = gain * gain;
        var (a, b) = (1 - g, 1 - g * cos);
        return (b - Math.Sqrt(b * b - a * a)) / a;
    }

    /// <summary>Mixes all paths without loss of energy, by a Hadamard transform.</summary>
    private static void Mix(Span<double> values)
    {
        for (var step = 1; step < Paths; step *= 2)
        for (var i = 0; i < Paths; i += 2 * step)
        for (var k = i; k < i + step; k++)
            (values[k], values[k + step]) = (values[k] + values[k + step], values[k] - values[k + step]);
        for (var k = 0; k < Paths; k++)
            values[k] *= 0.25;
    }

    /// <summary>A diffuser, which smears a click into a short burst so that early reflections do not sound like clicks.</summary>
    private sealed class Diffuser(Random random)
    {
        private readonly float[][] lines = [Line(random, 142), Line(random, 107), Line(random, 379), Line(random, 277)];
        private int at;

        public double Next(double value)
        {
            foreach (var line in lines)
            {
                const double share = 0.6;
                ref var held = ref line[at % line.Length];
                var output = held - share * value;
                held = (float)(value + share * output);
                value = output;
            }
            at++;
            return value;
        }

        private static float[] Line(Random random, int length) => new float[length + random.Next(40)];
    }
}
