namespace Sounds;

/// <summary>
/// A resonating object, described by its modes. The same modes respond to a strike, a bow or any other force, so a wooden bar, a
/// string and a soundbox differ only in their numbers.
/// </summary>
public sealed class Body(params IEnumerable<Mode> modes)
{
    /// <summary>The number of samples between updates of the bow's speed and pressure.</summary>
    internal const int ControlSamples = 32;

    // The modes in order of frequency, without those that the sample rate cannot represent.
    private readonly Mode[] modes = [.. modes.Where(mode => mode.Hertz is > 15 and < Wave.Rate * 0.45)];

    public IReadOnlyList<Mode> Modes => modes;

    /// <summary>Returns the response to a force, until it has faded out or for the given seconds.</summary>
    public float[] Ring(ReadOnlySpan<float> force, double? seconds = null)
    {
        var wave = new float[seconds is { } given ? Wave.Samples(given) : force.Length + Wave.Samples(modes.Max(mode => mode.Seconds))];
        foreach (var mode in modes)
        {
            var turn = 2 * Math.PI * mode.Hertz / Wave.Rate;
            var (sin, cos) = Math.SinCos(turn);
            sin = sin * mode.Fall;
            cos = cos * mode.Fall;
            double x = 0;
            double y = 0;
            var end = Math.Min(wave.Length, force.Length + Wave.Samples(mode.Seconds * 1.3));
            for (var i = 0; i < end; i++)
            {
                (x, y) = (cos * x - sin * y, sin * x + cos * y);
                if (i < force.Length)
                    x += force[i];
                wave[i] += (float)(y * mode.Gain);
            }
        }
        return wave;
    }

    /// <summary>Returns the force of an impact. A short, hard contact excites the high modes; a long, soft one does not.</summary>
    /// <param name="grain">How rough both surfaces are.</param>
    public static float[] Contact(double seconds, double grain = 0, Random? random = null)
    {
        var force = new float[Math.Max(3, Wave.Samples(seconds))];
        for (var i = 0; i < force.Length; i++)
        {
            var push = (1 - Math.Cos(2 * Math.PI * (i + 0.5) / force.Length)) / force.Length;
            force[i] = (float)(push * (1 + grain * 2 * ((random?.NextDouble() ?? 0.5) * 2 - 1)));
        }
        return force;
    }

    /// <summary>
    /// Simulates stick-slip friction at every sample, which produces the attack, noise and pitch settling of a bow.
    /// </summary>
    /// <param name="speedAt">The bow's speed over time.</param>
    /// <param name="pressureAt">The bow's pressure over time.</param>
    /// <param name="bendAt">A factor on all pitches over time, for vibrato.</param>
    public float[] Bowed(
        double seconds,
        Func<double, double> speedAt,
        Func<double, double> pressureAt,
        Random random,
        Func<double, double>? bendAt = null,
        double position = 0.12
    )
    {
        const double grip = 100; // how suddenly the friction gives way
        var wave = Wave.Silence(seconds);
        var count = modes.Length;
        var x = new double[count];
        var y = new double[count];
        var sin = new double[count];
        var cos = new double[count];
        var at = new double[count];
        var heard = new double[count];
        var give = 0.0;
        for (var k = 0; k < count; k++)
        {
            at[k] = Math.Sin(Math.PI * (k + 1) * position);
            heard[k] = modes[k].Gain * (k % 2 == 0 ? 1 : -1);
            give += at[k] * at[k];
        }
        double speed = 0;
        double pressure = 0;
        double rough = 0;
        for (var i = 0; i < wave.Length; i++)
        {
            if (i % ControlSamples == 0)
            {
                var second = i / (double)Wave.Rate;
                (speed, pressure) = (speedAt(second), pressureAt(second));
                var bend = bendAt?.Invoke(second) ?? 1;
                for (var k = 0; k < count; k++)
                {
                    (sin[k], cos[k]) = Math.SinCos(2 * Math.PI * modes[k].Hertz * bend / Wave.Rate);
                    sin[k] = sin[k] * modes[k].Fall;
                    cos[k] = cos[k] * modes[k].Fall;
                }
            }
            var free = 0.0;
            for (var k = 0; k < count; k++)
            {
                (x[k], y[k]) = (cos[k] * x[k] - sin[k] * y[k], sin[k] * x[k] + cos[k] * y[k]);
                free += at[k] * x[k];
            }
            rough += 0.2 * (random.NextDouble() * 2 - 1 - rough);
            var force = Friction(free - speed, give, pressure * (1 + 0.25 * rough));
            var sum = 0.0;
            for (var k = 0; k < count; k++)
            {
                x[k] += at[k] * force;
                sum += heard[k] * y[k];
            }
            wave[i] = (float)sum;
        }
        return wave;

        // The force that fits the slip which it leaves behind: slip = before + give * force, force = -pressure * f(slip).
        static double Friction(double before, double give, double pressure)
        {
            if (pressure <= 0)
                return 0;
            double low = -Math.Abs(before);
            double high = Math.Abs(before);
            for (var step = 0; step < 24; step++)
            {
                var slip = (low + high) / 2;
                if (slip - before + give * pressure * Curve(slip) > 0)
                    high = slip;
                else
                    low = slip;
            }
            return ((low + high) / 2 - before) / give;
        }

        static double Curve(double slip) => Math.Sqrt(2 * grip) * slip * Math.Exp(-grip * slip * slip + 0.5);
    }
}
