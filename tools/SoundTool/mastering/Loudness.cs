namespace Sounds;

/// <summary>
/// Measures perceived loudness in decibels below full scale, with broadcast weighting: lows count less, and speech frequencies and
/// above a little more.
/// </summary>
public static class Loudness
{
    private const double Offset = -0.691;

    /// <summary>The loudest eighth of a second, about as long as an ear needs to judge a short sound.</summary>
    public static double OfShort(Track track)
    {
        var window = Wave.Samples(0.125);
        double sum = 0;
        double loudest = 0;
        var power = Power(track);
        for (var i = 0; i < power.Length; i++)
        {
            sum += power[i] - (i >= window ? power[i - window] : 0);
            loudest = Math.Max(loudest, sum);
        }
        return Decibels(loudest / window);
    }

    /// <summary>A whole piece without its silences: the mean of all blocks that are not far below the others.</summary>
    public static double OfMusic(Track track)
    {
        var power = Power(track);
        var (block, step) = (Wave.Samples(0.4), Wave.Samples(0.1));
        var blocks = new List<double>();
        for (var start = 0; start + block <= power.Length; start += step)
            blocks.Add(power.AsSpan(start, block).ToArray().Average());
        var audible = blocks.Where(value => Decibels(value) > -70).ToList();
        if (audible.Count == 0)
            return double.NegativeInfinity;
        var gate = Decibels(audible.Average()) - 10;
        return Decibels(audible.Where(value => Decibels(value) > gate).Average());
    }

    private static double Decibels(double power) => Offset + 10 * Math.Log10(power + 1e-12);

    private static double[] Power(Track track)
    {
        var power = new double[track.Length];
        foreach (var channel in (float[][])[track.Left, track.Right])
        {
            var shelf = new Weighting(1.53512485958697, -2.69169618940638, 1.19839281085285, -1.69065929318241, 0.73248077421585);
            var high = new Weighting(1, -2, 1, -1.99004745483398, 0.99007225036621);
            for (var i = 0; i < channel.Length; i++)
            {
                var weighted = high.Next(shelf.Next(channel[i]));
                power[i] += weighted * weighted;
            }
        }
        return power;
    }

    private struct Weighting(double b0, double b1, double b2, double a1, double a2)
    {
        private double first;
        private double second;

        public double Next(double input)
        {
            var output = b0 * input + first;
            first = b1 * input - a1 * output + second;
            second = b2 * input - a2 * output;
            return output;
        }
    }
}
