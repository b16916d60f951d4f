namespace Sounds;

/// <summary>
/// Mixes instrument parts in one room, each at a measured loudness. The reverb tail wraps around to the start, so that the piece
/// loops.
/// </summary>
public sealed class Ensemble(Tempo tempo, Room room, int seed)
{
    private const double Echo = 7;
    private const double ReverbGain = 0.5;
    private readonly Track near = new(tempo.Length + Echo);
    private readonly Track far = new(tempo.Length + Echo);
    private int parts;

    /// <summary>Adds a part of struck notes.</summary>
    /// <param name="distance">0 is beside the listener, 1 at the far wall.</param>
    /// <param name="panOf">Returns a note's pan position.</param>
    public void Strike(
        IEnumerable<Tone> tones,
        double loudness,
        double distance,
        Func<Tone, double> panOf,
        Func<Tone, Random, float[]> sound,
        Soundbox? box = null
    )
    {
        var player = new Player(tempo, new Random(seed + ++parts));
        var played = tones
            .OrderBy(tone => tone.Beat)
            .Select(tone => (At: player.When(tone.Beat), Tone: tone with { Strength = tone.Strength * player.Touch() }))
            .ToList();
        Play(played, loudness, distance, box, item => (sound(item.Tone, OwnRandom(item.Tone)), item.At, panOf(item.Tone)));
    }

    /// <summary>A part on plucked strings.</summary>
    public void Pluck(IEnumerable<Tone> tones, double loudness, double distance, double pan, Soundbox box) =>
        Strike(tones, loudness, distance, _ => pan, (tone, own) => Strings.Plucked(Pitch.Hertz(tone.Key), tone.Strength, own, 3), box);

    /// <summary>Held chords of three strings behind the others.</summary>
    public void Hold(Func<int, IEnumerable<Tone>> lineOf, double loudness)
    {
        for (var voice = 0; voice < Figures.HeldVoices; voice++)
            Bow(lineOf(voice), loudness, 0.6, 0.5 * (voice - 1), voice == 0 ? Soundbox.Cello : Soundbox.Viola, edge: 0.25);
    }

    /// <summary>Adds a bowed part.</summary>
    /// <param name="edge">The strength at the ends of a stroke, as a fraction of its middle: low for a swell, higher
    /// for a melody.</param>
    public void Bow(IEnumerable<Tone> tones, double loudness, double distance, double pan, Soundbox box, double edge = 0.6)
    {
        const double catching = 0.045; // how long a string takes to answer
        var player = new Player(tempo, new Random(seed + ++parts));
        var strokes = tones
            .GroupBy(tone => tone.Stroke)
            .OrderBy(stroke => stroke.Key)
            .Select(stroke =>
            {
                var list = stroke.ToList();
                var start = player.When(list[0].Beat) - catching;
                var bowed = list.Select(
                        (tone, i) =>
                            new BowedTone(
                                i == 0 ? 0 : tempo.At(tone.Beat) - start - 0.03,
                                tempo.At(tone.End) - start,
                                Pitch.Hertz(tone.Key),
                                tone.Strength * (i == 0 ? edge : 0.85),
                                tone.Strength,
                                tone.Strength * (i == list.Count - 1 ? edge : 0.9)
                            )
                    )
                    .ToList();
                return (At: start, Tones: bowed, Own: OwnRandom(list[0]));
            })
            .ToList();
        Play(strokes, loudness, distance, box, stroke => (Strings.Bowed(stroke.Tones, stroke.Own), stroke.At, pan));
    }

    /// <summary>Returns the finished piece, with its tail mixed over its start.</summary>
    public Track Heard()
    {
        near.Add(room.Of(far), 0, ReverbGain);
        near.Each(Equalise);
        var piece = new Track(tempo.Length).Add(near);
        return piece.Add(near, -tempo.Length);
    }

    private void Play<T>(
        List<T> items,
        double loudness,
        double distance,
        Soundbox? box,
        Func<T, (float[] Wave, double At, double Pan)> render
    )
    {
        if (items.Count == 0)
            return;
        var part = new Track(tempo.Length + Echo);
        foreach (var (wave, at, pan) in items.AsParallel().AsOrdered().Select(render))
        {
            part.Add(wave, at, 1, pan);
            // What sounds before the first beat belongs to the end of the piece.
            if (at < 0)
                part.Add(wave[..Wave.Samples(-at)], at + tempo.Length, 1, pan);
        }
        if (box is not null)
            part.Each(box.Around);
        part.Times(Math.Pow(10, (loudness - Loudness.OfMusic(part)) / 20));
        near.Add(part, 0, Math.Sqrt(1 - distance));
        far.Add(part, 0, Math.Sqrt(distance));
    }

    /// <summary>Gut strings and soft mallets are crowded around 280 Hz and have few highs, which sounds muffled.</summary>
    private static float[] Equalise(float[] wave) => wave.Peaking(280, width: 1, gain: 0.6).HighShelf(2000, gain: 2.2);

    private Random OwnRandom(Tone tone) => new(unchecked(seed + tone.Key * 7919 + (int)(tone.Beat * 1000) * 31));

    /// <summary>Humanises timing with a slowly drifting offset from the beat.</summary>
    private sealed class Player(Tempo tempo, Random random)
    {
        private double lag;

        public double When(double beat)
        {
            lag += 0.25 * (0.03 * Bell() - lag);
            return tempo.At(beat) + lag + 0.007 * Bell();
        }

        /// <summary>Returns a random factor for a note's velocity.</summary>
        public double Touch() => 1 + 0.09 * Bell();

        private double Bell() => random.NextDouble() + random.NextDouble() + random.NextDouble() + random.NextDouble() - 2;
    }
}
