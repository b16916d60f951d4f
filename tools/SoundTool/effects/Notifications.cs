using static Sounds.Table;

namespace Sounds;

/// <summary>The sounds of notifications from other players.</summary>
internal static class Notifications
{
    public static readonly Recipe[] All =
    [
        new(
            "ChatMessage",
            -27,
            random =>
                Play(
                    0.7,
                    track =>
                        track
                            .Add(Orders.Marimba(Hz("A5"), 0.4, random, soft: 1.5), pan: -0.1)
                            .Add(Orders.Marimba(Hz("D6"), 0.4, random, soft: 1.5), 0.075, pan: 0.1)
                )
        ),
        // Somebody knocks at the door and whistles two tones.
        new(
            "ChallengeReceived",
            -19,
            random =>
                Play(
                    2.2,
                    track =>
                    {
                        foreach (var (at, strength) in ((double, double)[])[(0, 0.7), (0.15, 0.6), (0.3, 0.9)])
                        {
                            track.Add(Wood.Knock(285, strength, random), at, pan: -0.3);
                            track.Add(Drum.Beat(110, 0.4 * strength, 0.2, random, 0.16), at, pan: -0.3);
                        }
                        track.Add(Orders.BrassTongue(Hz("A4"), 0.55, random), 0.55, pan: 0);
                        track.Add(Orders.BrassTongue(Hz("D5"), 0.6, random), 0.7, pan: 0.2);
                        track.Add(Orders.Marimba(Hz("D4"), 0.5, random), 0.7, pan: -0.1);
                        track.Add(Orders.GlassBell(Hz("D6"), 0.14, 1.3), 0.71, pan: 0.3);
                    }
                )
        ),
        new(
            "AchievementUnlocked",
            -19,
            random =>
                Play(
                    2.8,
                    track =>
                    {
                        string[] run = ["C5", "D5", "F5", "A5", "C6", "F6"];
                        for (var i = 0; i < run.Length; i++)
                        {
                            track.Add(Orders.Marimba(Hz(run[i]), 0.45 + 0.04 * i, random), 0.075 * i, pan: -0.4 + 0.16 * i);
                            if (i > 2)
                                track.Add(Orders.BrassTongue(Hz(run[i]), 0.25, random), 0.075 * i + 0.004, pan: 0.1);
                        }
                        track.Add(Drum.Beat(87.3, 0.6, 0.3, random), 0.375);
                        string[] chord = ["F3", "C4", "F4", "A4"];
                        for (var i = 0; i < chord.Length; i++)
                            track.Add(Orders.Marimba(Hz(chord[i]), 0.45, random), 0.375 + 0.012 * i, pan: -0.3 + 0.2 * i);
                        track.Add(Orders.GlassBell(Hz("C6"), 0.2, 2.2), 0.5, pan: -0.3);
                        track.Add(Orders.GlassBell(Hz("F6"), 0.18, 2.2), 0.6, pan: 0.3);
                    }
                )
        ),
        new(
            "CrowdCheer",
            -26,
            random =>
                CrowdTrack(
                    2.9,
                    track =>
                    {
                        for (var guest = 0; guest < 30; guest++)
                        {
                            var shout = random.Next(3) == 0;
                            var call = shout
                                ? Crowd.Call(
                                    0.5 + 0.5 * random.NextDouble(),
                                    Crowd.Vowel.Eh,
                                    Crowd.Vowel.Ee,
                                    part => 1.5 + 0.35 * Math.Sin(Math.PI * part),
                                    0.9,
                                    random
                                )
                                : Crowd.Call(
                                    0.9 + 1.0 * random.NextDouble(),
                                    Crowd.Vowel.Ee,
                                    Crowd.Vowel.Ah,
                                    part => 1.35 + 0.5 * Math.Sin(Math.PI * Math.Pow(part, 0.6)),
                                    0.8,
                                    random
                                );
                            track.Add(
                                call,
                                0.35 * random.NextDouble() * random.NextDouble() + (shout ? 0.5 * random.NextDouble() : 0),
                                0.35 + 0.3 * random.NextDouble(),
                                random.NextDouble() * 1.8 - 0.9
                            );
                        }
                        for (var hands = 0; hands < 12; hands++)
                        {
                            var pan = random.NextDouble() * 1.8 - 0.9;
                            var gap = 0.17 + 0.08 * random.NextDouble();
                            var own = new Random(random.Next());
                            for (
                                var at = 0.25 + 0.4 * random.NextDouble();
                                at < 2.1 + 0.6 * own.NextDouble();
                                at += gap * (0.93 + 0.14 * own.NextDouble())
                            )
                                track.Add(Crowd.Clap(own), at, 0.5 * Math.Min(1, 1.25 - at / 2.6), pan);
                        }
                        // Fists drumming on the table.
                        for (var at = 0.3; at < 2; at += 0.21)
                            track.Add(
                                Wood.Knock(190 + 60 * random.NextDouble(), 0.5, random),
                                at + 0.02 * random.NextDouble(),
                                0.6,
                                random.NextDouble() * 1.2 - 0.6
                            );
                    }
                )
        ),
        new(
            "CrowdDisappointed",
            -27,
            random =>
                CrowdTrack(
                    2.3,
                    track =>
                    {
                        for (var guest = 0; guest < 26; guest++)
                        {
                            var call = Crowd.Call(
                                0.9 + 0.8 * random.NextDouble(),
                                Crowd.Vowel.Ah,
                                Crowd.Vowel.Oh,
                                part => 1.25 - 0.42 * Math.Pow(part, 0.8),
                                0.3,
                                random
                            );
                            track.Add(call, 0.28 * random.NextDouble(), 0.35 + 0.3 * random.NextDouble(), random.NextDouble() * 1.8 - 0.9);
                        }
                        track.Add(Wood.Knock(260, 0.4, random), 0.9, 0.35, 0.4);
                    }
                )
        ),
        new(
            "SearchPing",
            -29,
            random =>
                Play(
                    1.6,
                    track =>
                        track
                            .Add(Orders.GlassBell(Hz("D6"), 0.3, 1), pan: -0.1)
                            .Add(Orders.GlassBell(Hz("D6"), 0.1, 1), 0.19, pan: 0.35)
                            .Add(Orders.GlassBell(Hz("D6"), 0.035, 1), 0.38, pan: -0.35),
                    room: 0.5
                )
        ),
        new(
            "FoundGamePing",
            -18,
            random =>
                Play(
                    2.4,
                    track =>
                    {
                        string[] call = ["D5", "A5", "D6"];
                        for (var i = 0; i < call.Length; i++)
                        {
                            track.Add(Orders.BrassTongue(Hz(call[i]), 0.45, random), 0.13 * i, pan: -0.2 + 0.2 * i);
                            track.Add(Orders.GlassBell(Hz(call[i]), 0.3, 1.8), 0.13 * i, pan: 0.2 - 0.2 * i);
                        }
                        track.Add(Drum.Beat(73.4, 0.7, 0.3, random), 0.26);
                        track.Add(Orders.Marimba(Hz("D4"), 0.6, random), 0.26);
                    }
                )
        ),
    ];

    /// <summary>Plays a crowd, with a larger reverb than the other effects have.</summary>
    private static Track CrowdTrack(double seconds, Action<Track> calls)
    {
        var dry = new Track(seconds + 0.9);
        calls(dry);
        return new Room(5, 0.7, 3800).Around(dry, 0.5);
    }
}
