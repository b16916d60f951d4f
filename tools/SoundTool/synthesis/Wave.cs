namespace Sounds;

/// <summary>Operations on one channel of samples. They change the array in place and return it, so that they can be chained.</summary>
public static class Wave
{
    public const int Rate = 48000;

    public static int Samples(double seconds) => (int)Math.Round(seconds * Rate);

    public static float[] Silence(double seconds) => new float[Samples(seconds)];

    public static float[] Noise(double seconds, Random random)
    {
        var wave = Silence(seconds);
        for (var i = 0; i < wave.Length; i++)
            wave[i] = random.NextSingle() * 2 - 1;
        return wave;
    }

    public static float[] Times(this float[] wave, double gain)
    {
        for (var i = 0; i < wave.Length; i++)
            wave[i] *= (float)gain;
        return wave;
    }

    /// <summary>Shapes the volume over time, from 0 seconds on.</summary>
    public static float[] Shaped(this float[] wave, Func<double, double> volumeAt)
    {
        for (var i = 0; i < wave.Length; i++)
            wave[i] *= (float)volumeAt(i / (double)Rate);
        return wave;
    }

    public static float[] Plus(this float[] wave, float[] other, double atSecond = 0, double gain = 1)
    {
        var start = Samples(atSecond);
        var end = Math.Min(wave.Length - start, other.Length);
        for (var i = Math.Max(0, -start); i < end; i++)
            wave[start + i] += (float)(other[i] * gain);
        return wave;
    }

    /// <summary>Applies saturation, which adds overtones. More drive adds more.</summary>
    public static float[] Driven(this float[] wave, double drive)
    {
        for (var i = 0; i < wave.Length; i++)
            wave[i] = (float)(Math.Tanh(wave[i] * drive) / Math.Tanh(drive));
        return wave;
    }

    /// <summary>Goes smoothly to zero over the last seconds.</summary>
    public static float[] FadedOut(this float[] wave, double seconds)
    {
        var length = Math.Min(Samples(seconds), wave.Length);
        for (var i = 0; i < length; i++)
            wave[^(i + 1)] *= (float)(0.5 - 0.5 * Math.Cos(Math.PI * i / length));
        return wave;
    }

    public static double Peak(this float[] wave) => wave.Length == 0 ? 0 : wave.Max(Math.Abs);
}
