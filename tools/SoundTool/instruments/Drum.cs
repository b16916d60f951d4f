/*
 * Sums one decaying sine per row of Skin, mixes in a short burst of filtered noise for the
 * contact, then fades and scales the result.
 */
namespace Sounds;

/// <summary>A skin over a wooden frame. A stroke stretches the skin, so each tone starts high and settles.</summary>
public static class Drum
{
    private static readonly (double Ratio, double Gain, double Seconds)[] Skin =
    [
        (1, 1, 1),
        (1.594, 0.45, 0.55),
        (2.136, 0.28, 0.42),
        (2.296, 0.2, 0.36),
        (2.653, 0.16, 0.3),
        (2.918, 0.12, 0.26),
        (3.5, 0.08, 0.2),
        (4.06, 0.05, 0.16),
    ];

    /// <param name="hard">0 is a felt beater, 1 a bare hand near the rim.</param>
    public static float[] Beat(double hertz, double strength, double hard, Random random, double seconds = 0.55)
    {
        var wave = Wave.Silence(seconds * 1.4 + 0.05);
        var stretch = 0.14 * strength;
        var settle = 0.035;
        foreach (var (ratio, gain, part) in Skin)
        {
            // 6.9078 is ln 1000, so a mode is down to a thousandth, or -60 dB, after seconds *
            // part.
            var fall = 6.9078 / (seconds * part);
            // The fundamental has exponent 0 and ignores hard; at hard = 0 the mode at 2.136 keeps
            // 0.25^1.136, about a fifth of its gain.
            var loudness = gain * Math.Pow(0.25 + 0.75 * hard, ratio - 1);
            for (var i = 0; i < wave.Length; i++)
            {
                var t = i / (double)Wave.Rate;
                // This is the integral of a frequency that starts at 1 + stretch times its final
                // value; multiplying the falling frequency by t instead would bend the pitch
                // wrongly.
                var turns = hertz * ratio * (t + stretch * settle * (1 - Math.Exp(-t / settle)));
                wave[i] += (float)(
                    loudness * Math.Sin(2 * Math.PI * turns) * Math.Exp(-fall * t) * (1 - Math.Exp(-t * (400 + 2500 * hard)))
                );
            }
        }
        var slap = Wave.Noise(0.09, random)
            .BandPass(350 + 1500 * hard, 1.2)
            .Shaped(t => Math.Exp(-t * (70 - 20 * hard)) * (1 - Math.Exp(-t * 2500)));
        return wave.Plus(slap, gain: 0.25 + 0.5 * hard).FadedOut(0.03).Times(strength);
    }
}
