namespace Sounds;

public static class Tune
{
    /// <summary>
    /// Parses a melody such as "A4:3 D5:2 F5:1 | G5:6": notes with their lengths in beats, "-" for a rest, and "|" for
    /// a change of bow. High notes and the middle of a phrase are a little louder.
    /// </summary>
    public static IEnumerable<Tone> Read(string text, double at, double strength, int octaves = 0)
    {
        var tones = new List<Tone>();
        var (beat, stroke) = (at, at);
        foreach (var word in text.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            if (word == "|")
            {
                stroke = beat;
                continue;
            }
            var parts = word.Split(':');
            var beats = double.Parse(parts[1], System.Globalization.CultureInfo.InvariantCulture);
            if (parts[0] != "-")
                tones.Add(new Tone(beat, beats, Pitch.Key(parts[0]) + 12 * octaves, strength, stroke));
            beat += beats;
            if (parts[0] == "-")
                stroke = beat;
        }
        var middle = tones.Average(tone => tone.Key);
        return tones.Select(tone =>
            tone with
            {
                Strength = tone.Strength * (0.86 + 0.16 * Math.Sin(Math.PI * (tone.Beat - at) / (beat - at)) + 0.012 * (tone.Key - middle)),
            }
        );
    }
}
