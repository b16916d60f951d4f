namespace Sounds;

public static class Filters
{
    public static float[] LowPass(this float[] wave, double hertz, double width = 1.4) =>
        Each(wave, hertz, width, static bands => bands.Low);

    public static float[] HighPass(this float[] wave, double hertz, double width = 1.4) =>
        Each(wave, hertz, width, static bands => bands.High);

    public static float[] BandPass(this float[] wave, double hertz, double width) => Each(wave, hertz, width, static bands => bands.Band);

    /// <summary>Amplifies or attenuates the frequencies around the given one.</summary>
    public static float[] Peaking(this float[] wave, double hertz, double width, double gain) =>
        Each(wave, hertz, width, bands => bands.Low + gain * bands.Band + bands.High);

    /// <summary>Amplifies or attenuates everything above the given frequency.</summary>
    public static float[] HighShelf(this float[] wave, double hertz, double gain) =>
        Each(wave, hertz, width: 1.4, bands => bands.Low + Math.Sqrt(gain) * bands.Band + gain * bands.High);

    /// <summary>Applies a band-pass whose frequency changes over time, for whooshes and gusts.</summary>
    public static float[] Swept(this float[] wave, Func<double, double> hertzAt, double width)
    {
        var filter = new Filter();
        for (var i = 0; i < wave.Length; i++)
        {
            if (i % 16 == 0)
                filter.Tune(hertzAt(i / (double)Wave.Rate), width);
            wave[i] = (float)filter.Next(wave[i]).Band;
        }
        return wave;
    }

    private static float[] Each(float[] wave, double hertz, double width, Func<(double Low, double Band, double High), double> pick)
    {
        var filter = new Filter();
        filter.Tune(hertz, width);
        for (var i = 0; i < wave.Length; i++)
            wave[i] = (float)pick(filter.Next(wave[i]));
        return wave;
    }
}
