namespace Sounds;

/// <summary>Converts beats to seconds, with rubato: a phrase starts a little slowly, and slows down again at its end.</summary>
public sealed class Tempo
{
    private readonly double[] seconds;

    /// <param name="breath">How much slower the ends of a phrase are than its middle, as a fraction of a beat.</param>
    /// <param name="phraseAt">Returns the start and length of the phrase that contains a beat.</param>
    public Tempo(int beats, double secondsOfBeat, double breath, Func<int, (double Start, double Beats)> phraseAt)
    {
        seconds = new double[beats + 1];
        for (var beat = 0; beat < beats; beat++)
        {
            var (start, length) = phraseAt(beat);
            var part = (beat + 0.5 - start) / length;
            seconds[beat + 1] = seconds[beat] + secondsOfBeat * (1 + breath * (0.35 * Math.Pow(1 - part, 4) + Math.Pow(part, 6)));
        }
    }

    public double Length => seconds[^1];

    public double At(double beat)
    {
        var whole = Math.Clamp((int)Math.Floor(beat), 0, seconds.Length - 2);
        return seconds[whole] + (beat - whole) * (seconds[whole + 1] - seconds[whole]);
    }
}
