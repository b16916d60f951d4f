using static Sounds.Table;

namespace Sounds;

/// <summary>The end of a match: one short tune, played by the order that won it.</summary>
internal static class Stings
{
    private const double Beat = 0.155;

    /// <summary>The melody: it rises through the chord, overshoots and resolves. Times are in beats.</summary>
    private static readonly (double At, string Tone, double Strength)[] Tune =
    [
        (0, "C5", 0.6),
        (1, "F5", 0.65),
        (2, "A5", 0.7),
        (3, "C6", 0.85),
        (5, "A5", 0.6),
        (6, "D6", 0.8),
        (8, "C6", 0.95),
    ];

    private static readonly (double At, string[] Chord)[] Ground =
    [
        (0, ["F3", "C4"]),
        (3, ["F3", "C4", "A4"]),
        (5, ["D3", "D4", "A4"]),
        (8, ["F2", "C3", "F3", "A3", "C4", "F4"]),
    ];

    public static readonly Recipe[] All =
    [
        Win(
            "StingWin",
            (hertz, strength, random) =>
                Orders.BrassTongue(hertz / 2, strength, random).Plus(Orders.Marimba(hertz, strength * 0.6, random)),
            Plain
        ),
        Win(
            "StingWinAstral",
            (hertz, strength, _) => Orders.GlassBell(hertz, strength * 0.8),
            (track, random) =>
            {
                // Quiet, falling bells after the melody.
                string[] tones = ["C7", "A6", "F6", "D6", "C6", "A5"];
                for (var i = 0; i < 12; i++)
                    track.Add(Orders.GlassBell(Hz(tones[i % 6]), 0.07, 1.2), (8 + 0.7 * i) * Beat, pan: Math.Sin(i * 1.7) * 0.8);
            }
        ),
        Win(
            "StingWinDread",
            (hertz, strength, random) =>
                Orders.BowedIron(hertz / 4, strength, 0.36, random).Plus(Strings.Plucked(hertz / 4, strength, random, 1.2), gain: 1.2),
            (track, random) =>
            {
                track.Add(Orders.BowedIron(Hz("F3"), 0.8, 1.5, random), 7 * Beat, 0.7, -0.4);
                track.Add(Orders.BowedIron(Hz("C4"), 0.7, 1.4, random), 7.3 * Beat, 0.6, 0.4);
                for (var i = 0; i < 8; i++)
                    track.Add(Drum.Beat(62, 0.25 + 0.09 * i, 0.1, random), i * Beat);
            }
        ),
        Win(
            "StingWinMountain",
            (hertz, strength, random) => Orders.Marimba(hertz / 4, strength, random).Plus(Orders.Stone(hertz, 0.4 * strength, random)),
            (track, random) =>
            {
                foreach (var at in (double[])[0, 1, 2, 3, 5, 6, 7, 7.5, 8])
                    for (var stone = 0; stone < 3; stone++)
                        track.Add(
                            Orders.Stone(500 + 1100 * random.NextDouble(), 0.4, random),
                            at * Beat + 0.012 * stone,
                            pan: random.NextDouble() * 1.6 - 0.8
                        );
                track.Add(Drum.Beat(58, 1, 0.2, random, 1), 8 * Beat);
            }
        ),
        Win(
            "StingWinNature",
            (hertz, strength, random) => Orders.Marimba(hertz / 2, strength, random),
            (track, random) =>
            {
                // Two mallets roll the last chord.
                for (var i = 0; i < 22; i++)
                    track.Add(
                        Orders.Marimba(Hz(i % 2 == 0 ? "F4" : "C5"), 0.4 * Math.Sin(Math.PI * (i + 3) / 27), random),
                        (8.4 + 0.42 * i) * Beat,
                        pan: i % 2 == 0 ? -0.4 : 0.4
                    );
            }
        ),
        Win(
            "StingWinStorm",
            (hertz, strength, random) => Orders.BrassTongue(hertz, strength * 0.8, random, 1),
            (track, random) =>
            {
                track.Add(Orders.Gust(8.6 * Beat, 250, 3600, 0.5, random, 0.93), 0, 0.6, -0.5);
                track.Add(Orders.Gust(8.4 * Beat, 180, 2100, 0.4, random, 0.95), 0.05, 0.6, 0.5);
                track.Add(Orders.Gust(1.6, 90, 420, 0.7, random, 0.08), 8 * Beat, 1.1);
                track.Add(Drum.Beat(55, 1, 0.4, random, 1.1), 8 * Beat);
            }
        ),
        Win(
            "StingWinTech",
            (hertz, strength, random) => Orders.BrassTongue(hertz / 2, strength, random),
            (track, random) =>
            {
                for (var i = 0; i < 18; i++)
                    track.Add(
                        Wood.Ratchet(i % 4 == 0 ? 2300 : 2900, i % 4 == 0 ? 0.35 : 0.2, random),
                        i * Beat / 2,
                        pan: i % 2 == 0 ? -0.5 : 0.5
                    );
                // An echo of the melody, two beats later.
                foreach (var (at, tone, strength) in Tune[..6])
                    track.Add(Orders.BrassTongue(Hz(tone), strength * 0.3, random, 0.9), (at + 2) * Beat, pan: 0.6);
            }
        ),
        new(
            "StingLose",
            -18,
            random =>
                Chamber(
                    4,
                    track =>
                    {
                        (double, string, double)[] fall = [(0, "A4", 0.7), (2, "G4", 0.6), (4, "F4", 0.6), (6, "D4", 0.75)];
                        foreach (var (at, tone, strength) in fall)
                        {
                            track.Add(Strings.Plucked(Hz(tone), strength, random), at * 0.17, pan: 0.15);
                            track.Add(Orders.Marimba(Hz(tone) / 2, strength * 0.7, random, soft: 2), at * 0.17, pan: -0.15);
                        }
                        track.Add(Orders.BowedIron(Hz("D3"), 0.8, 1.8, random), 0.75, 0.7, -0.3);
                        track.Add(Orders.BowedIron(Hz("A2"), 0.7, 1.7, random), 0.8, 0.7, 0.3);
                        track.Add(Drum.Beat(62, 0.9, 0, random, 1), 6 * 0.17);
                    }
                )
        ),
    ];

    private static Recipe Win(string name, Func<double, double, Random, float[]> lead, Action<Track, Random> around) =>
        new(
            name,
            -16,
            random =>
                Chamber(
                    4,
                    track =>
                    {
                        var tune = new Track(5.2);
                        var ground = new Track(5.2);
                        var colour = new Track(5.2);
                        foreach (var (at, tone, strength) in Tune)
                            tune.Add(lead(Hz(tone), strength, random), at * Beat, 1, 0.1);
                        foreach (var (at, chord) in Ground)
                            for (var i = 0; i < chord.Length; i++)
                                ground.Add(Strings.Plucked(Hz(chord[i]), 0.6, random), at * Beat + 0.012 * i, 1, -0.5 + i * 0.2);
                        foreach (var (at, strength) in ((double, double)[])[(0, 0.4), (3, 0.6), (5, 0.45), (7, 0.4), (7.5, 0.5), (8, 0.9)])
                            ground.Add(Drum.Beat(87.3, strength, 0.3, random), at * Beat);
                        around(colour, random);
                        // Normalise each part, so that the melody is the loudest with any instruments.
                        track.Add(tune.NormalisedTo(-20)).Add(ground.NormalisedTo(-25)).Add(colour.NormalisedTo(-24));
                    }
                )
        );

    private static void Plain(Track track, Random random) => track.Add(Orders.GlassBell(Hz("F6"), 0.2), 8 * Beat, pan: 0.3);

    private static Track Chamber(double seconds, Action<Track> play)
    {
        var dry = new Track(seconds + 1.2);
        play(dry);
        return new Room(5, 1.1, 4000).Around(dry, 0.35);
    }
}
