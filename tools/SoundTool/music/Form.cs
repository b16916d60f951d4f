namespace Sounds;

/// <summary>A phrase of eight bars: its chords, and how strongly it starts and ends.</summary>
public abstract record Phrase(string Chords, double From, double To);

/// <summary>The phrases of a piece in their order.</summary>
public sealed class Form<T>(int beatsOfBar, params T[] phrases)
    where T : Phrase
{
    public const int Bars = 8;
    private readonly int phraseBeats = beatsOfBar * Bars;

    public Tempo Tempo(double secondsOfBeat, double breath) =>
        new(phrases.Length * phraseBeats, secondsOfBeat, breath, beat => (beat / phraseBeats * phraseBeats, phraseBeats));

    /// <summary>Returns one instrument's notes for all phrases, scaled by the dynamics of the piece.</summary>
    public IEnumerable<Tone> Played(Func<T, double, IEnumerable<Tone>> play) =>
        phrases
            .SelectMany((phrase, i) => play(phrase, i * phraseBeats))
            .Select(tone => tone with { Strength = tone.Strength * StrengthAt(tone.Beat) });

    public IEnumerable<Tone> Sung(Func<T, string?> tune, int octaves = 0) =>
        Played((phrase, at) => tune(phrase) is { } text ? Tune.Read(text, at, 1, octaves) : []);

    private double StrengthAt(double beat)
    {
        var phrase = phrases[Math.Clamp((int)(beat / phraseBeats), 0, phrases.Length - 1)];
        return phrase.From + (phrase.To - phrase.From) * (beat % phraseBeats / phraseBeats);
    }
}
