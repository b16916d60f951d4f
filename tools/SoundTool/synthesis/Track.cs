namespace Sounds;

/// <summary>A stereo buffer into which waves are mixed at a time and a pan position.</summary>
public sealed class Track(double seconds)
{
    public float[] Left { get; private set; } = Wave.Silence(seconds);

    public float[] Right { get; private set; } = Wave.Silence(seconds);

    public int Length => Left.Length;

    /// <param name="pan">The pan, from -1 (left) to 1 (right). The far channel is quieter and up to half a
    /// millisecond later.</param>
    public Track Add(float[] wave, double atSecond = 0, double gain = 1, double pan = 0)
    {
        var start = Wave.Samples(atSecond);
        var late = (int)Math.Round(Math.Abs(pan) * 0.0005 * Wave.Rate);
        var toLeft = Math.Cos((pan + 1) * Math.PI / 4) * Math.Sqrt(2);
        var toRight = Math.Sin((pan + 1) * Math.PI / 4) * Math.Sqrt(2);
        MixInto(wave, Left, start + (pan > 0 ? late : 0), gain * toLeft);
        MixInto(wave, Right, start + (pan < 0 ? late : 0), gain * toRight);
        return this;
    }

    public Track Add(Track other, double atSecond = 0, double gain = 1)
    {
        MixInto(other.Left, Left, Wave.Samples(atSecond), gain);
        MixInto(other.Right, Right, Wave.Samples(atSecond), gain);
        return this;
    }

    public Track Times(double gain) => Each(wave => wave.Times(gain));

    /// <summary>Scales the track so that its loudest moment has the given loudness in decibels.</summary>
    public Track NormalisedTo(double loudness) => Times(Math.Pow(10, (loudness - Loudness.OfShort(this)) / 20));

    /// <summary>Trims the inaudible end, with a short fade.</summary>
    public Track WithoutSilence()
    {
        const double inaudible = 0.0006;
        var loudest = Math.Max(Left.Peak(), Right.Peak());
        var end = Length;
        while (end > 1 && Math.Abs(Left[end - 1]) < inaudible * loudest && Math.Abs(Right[end - 1]) < inaudible * loudest)
            end--;
        return Each(wave => wave[..end].FadedOut(Math.Min(0.03, 0.2 * end / Wave.Rate)));
    }

    /// <summary>Applies a function to each channel.</summary>
    public Track Each(Func<float[], float[]> change)
    {
        (Left, Right) = (change(Left), change(Right));
        return this;
    }

    private static void MixInto(float[] wave, float[] onto, int start, double gain)
    {
        var end = Math.Min(onto.Length - start, wave.Length);
        for (var i = Math.Max(0, -start); i < end; i++)
            onto[start + i] += (float)(wave[i] * gain);
    }
}
