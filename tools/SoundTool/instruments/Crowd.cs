namespace Sounds;

/// <summary>A synthesised crowd. Each voice has its own timbre and timing.</summary>
public static class Crowd
{
    /// <summary>The three formants of a vowel.</summary>
    public readonly record struct Vowel(double First, double Second, double Third)
    {
        public static readonly Vowel Ee = new(310, 2150, 2900);
        public static readonly Vowel Eh = new(560, 1780, 2500);
        public static readonly Vowel Ah = new(760, 1250, 2500);
        public static readonly Vowel Oh = new(520, 880, 2450);

        internal Vowel Towards(Vowel other, double part, double size) =>
            new(
                (First + (other.First - First) * part) * size,
                (Second + (other.Second - Second) * part) * size,
                (Third + (other.Third - Third) * part) * size
            );
    }

    /// <param name="pitchAt">Maps the progress of the call, from 0 to 1, to a factor on the voice's pitch.</param>
    public static float[] Call(double seconds, Vowel from, Vowel to, Func<double, double> pitchAt, double effort, Random random)
    {
        var isHigh = random.Next(5) < 2;
        var own = isHigh ? 215 + 75 * random.NextDouble() : 115 + 60 * random.NextDouble();
        var size = (isHigh ? 1.14 : 1) * (0.95 + 0.1 * random.NextDouble());
        var wave = Wave.Silence(seconds);
        var first = new Filter();
        var second = new Filter();
        var third = new Filter();
        var breath = new Filter();
        breath.Tune(2400, 1);
        double turn = 0;
        double shake = 0;
        double open = 0;
        for (var i = 0; i < wave.Length; i++)
        {
            var part = i / (double)wave.Length;
            if (i % 32 == 0)
            {
                var vowel = from.Towards(to, Math.Clamp(part * 2.5 - 0.2, 0, 1), size);
                first.Tune(vowel.First, 0.16);
                second.Tune(vowel.Second, 0.08);
                third.Tune(vowel.Third, 0.08);
                shake += 0.05 * (random.NextDouble() * 2 - 1 - 0.3 * shake);
            }
            turn += own * pitchAt(part) * (1 + 0.06 * shake) / Wave.Rate;
            if (turn >= 1)
            {
                turn -= 1;
                open = 0.55 + 0.1 * random.NextDouble();
            }
            // The vocal folds open slowly and shut abruptly; more effort makes the closure sharper.
            var flow = turn < open ? Math.Sin(Math.PI * turn / open) * Math.Pow(turn / open, 1 + 2 * effort) : 0;
            var air = 0.12 * (random.NextDouble() * 2 - 1) * (0.3 + flow);
            var source = flow - 0.28 + air;
            var voice = first.Next(source).Band + 0.55 * second.Next(source).Band + 0.35 * third.Next(source).Band;
            wave[i] = (float)(voice + 0.1 * breath.Next(air).Band);
        }
        return wave.HighPass(140)
            .Shaped(t => Math.Min(1, t / 0.07) * Math.Pow(Math.Sin(Math.PI * Math.Min(1, 0.12 + t / seconds * 0.88)), 0.7));
    }

    /// <summary>A hand clap.</summary>
    public static float[] Clap(Random random)
    {
        var hollow = 850 + 900 * random.NextDouble();
        return Wave.Noise(0.06, random).BandPass(hollow, 0.7).Shaped(t => Math.Exp(-t * 130) * Math.Min(1, t * 4000));
    }
}
