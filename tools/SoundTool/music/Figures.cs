namespace Sounds;

/// <summary>Generates accompaniment figures from chords.</summary>
public static class Figures
{
    public const int HeldVoices = 3;

    /// <summary>
    /// Broken chords: each bar takes the next of the patterns, in which a digit is a voice from below, and "." is silence.
    /// </summary>
    public static IEnumerable<Tone> Broken(
        List<(double Beat, double Beats, Chord Chord)> chords,
        string[] patterns,
        int centre,
        double step = 1
    )
    {
        const int voices = 5;
        int[]? keys = null;
        for (var bar = 0; bar < chords.Count; bar++)
        {
            var (at, beats, chord) = chords[bar];
            keys = chord.Voiced(keys, voices, centre);
            var pattern = patterns[bar % patterns.Length];
            for (var i = 0; i < pattern.Length && i * step < beats; i++)
            {
                if (pattern[i] == '.')
                    continue;
                var key = keys[Math.Min(pattern[i] - '0', voices - 1)];
                // The first note of a bar is accented.
                yield return new Tone(
                    at + i * step,
                    3,
                    key,
                    i == 0 ? 1
                        : i % 3 == 0 ? 0.85
                        : 0.7 + 0.06 * ((bar + i) % 3)
                );
            }
        }
    }

    /// <summary>One of three voices that hold the chords; a tone that stays is held over the bar.</summary>
    public static List<Tone> Held(List<(double Beat, double Beats, Chord Chord)> chords, int voice, int centre)
    {
        var line = new List<Tone>();
        int[]? keys = null;
        foreach (var (at, beats, chord) in chords)
        {
            keys = chord.Voiced(keys, HeldVoices, centre);
            if (line.Count > 0 && line[^1] is var last && last.Key == keys[voice] && last.Beats < 3 * beats)
                line[^1] = last with { Beats = last.Beats + beats };
            else
                line.Add(new Tone(at, beats, keys[voice], 1, at));
        }
        return line;
    }
}
