using static Sounds.Cards;
using static Sounds.Table;

namespace Sounds;

/// <summary>Opening a pack. The times follow the clips of the opening screen, so that each accent falls on its flash.</summary>
internal static class Loot
{
    private const double BurstSeconds = 0.5;
    private const double RareTurnSeconds = 0.45;
    private const double MythicTurnSeconds = 0.9;

    public static readonly Recipe[] All =
    [
        new("OpenPayout", -20, random => Play(2.6, track => TearOpen(track, random))),
        new("RevealUncommon", -27, random => Play(1.2, track => track.Add(Orders.BrassTongue(Hz("A4"), 0.4, random, 1.1)))),
        new("RevealRare", -20, random => Play(2.6, track => RevealRare(track, random))),
        new("RevealMythic", -17, random => Play(4.2, track => RevealMythic(track, random), room: 0.45)),
    ];

    private static void TearOpen(Track track, Random random)
    {
        for (var shake = 0; shake < 7; shake++)
            track.Add(Paper(0.2 + 0.08 * shake, random), 0.065 * shake, pan: shake % 2 == 0 ? -0.25 : 0.25);
        track.Add(Orders.Gust(BurstSeconds + 0.1, 300, 3200, 0.8, random, 0.85), 0, 0.7);
        track.Add(Paper(1, random), BurstSeconds);
        track.Add(Drum.Beat(73.4, 0.7, 0.4, random), BurstSeconds);
        foreach (var (index, note) in ((string[])["D5", "A5", "D6"]).Index())
            track.Add(Orders.GlassBell(Hz(note), 0.16, 1.8), BurstSeconds + 0.04 * index, pan: -0.3 + 0.3 * index);
    }

    private static void RevealRare(Track track, Random random)
    {
        foreach (var (index, note) in ((string[])["D4", "F4", "A4", "C5"]).Index())
            track.Add(Orders.BrassTongue(Hz(note), 0.25 + 0.05 * index, random), 0.1 * index, pan: -0.3 + 0.2 * index);
        track.Add(Drum.Beat(87.3, 0.45, 0.3, random), RareTurnSeconds);
        foreach (var (index, note) in ((string[])["D5", "A5", "D6"]).Index())
            track.Add(Orders.BrassTongue(Hz(note), 0.4, random), RareTurnSeconds + 0.012 * index, pan: -0.3 + 0.3 * index);
    }

    private static void RevealMythic(Track track, Random random)
    {
        track.Add(Drum.Beat(55, 0.5, 0.2, random));
        track.Add(Orders.BowedIron(Hz("D3"), 0.3, MythicTurnSeconds + 0.3, random));
        track.Add(Orders.Gust(MythicTurnSeconds + 0.08, 200, 4200, 0.7, random, 0.92), 0, 0.8);
        string[] run = ["D5", "F5", "G5", "A5", "C6", "D6", "F6", "G6", "A6"];
        for (var i = 0; i < run.Length; i++)
        {
            var at = MythicTurnSeconds * Math.Pow((double)i / run.Length, 0.75);
            track.Add(Orders.GlassBell(Hz(run[i]), 0.06 + 0.012 * i, 0.9), at, pan: i % 2 == 0 ? -0.4 : 0.4);
        }

        track.Add(Drum.Beat(73.4, 1, 0.6, random, 0.9), MythicTurnSeconds);
        foreach (var (index, note) in ((string[])["F3", "C4", "F4", "A4", "C5"]).Index())
            track.Add(Orders.BrassTongue(Hz(note), 0.5, random, 2.6), MythicTurnSeconds + 0.012 * index, pan: -0.4 + 0.2 * index);
        foreach (var (index, note) in ((string[])["F6", "C6", "A6", "F6", "C7"]).Index())
            track.Add(Orders.GlassBell(Hz(note), 0.2 - 0.025 * index), MythicTurnSeconds + 0.16 * index, pan: 0.5 - 0.25 * index);
    }
}
