using static Sounds.Table;

namespace Sounds;

/// <summary>A real card is held before the camera and comes into the game.</summary>
internal static class Scanning
{
    private const double LoopSeconds = 2.4;

    public static readonly Recipe[] All =
    [
        // A clockwork ticking, which loops while the card is scanned.
        new(
            "ScanCardLoop",
            -31,
            random =>
            {
                var round = new Track(2 * LoopSeconds);
                for (var turn = 0; turn < 2; turn++)
                {
                    var same = new Random(4);
                    for (var tooth = 0; tooth < 16; tooth++)
                        round.Add(
                            Wood.Ratchet(2300 + 500 * Math.Sin(tooth * Math.PI / 8), 0.2 + 0.1 * (tooth % 4 == 0 ? 1 : 0), same),
                            (turn * 16 + tooth) * LoopSeconds / 16,
                            pan: 0.5 * Math.Sin(tooth * Math.PI / 8)
                        );
                    string[] tones = ["D6", "A5", "F6", "C6"];
                    for (var i = 0; i < tones.Length; i++)
                        round.Add(
                            Orders.GlassBell(Hz(tones[i]), 0.09, 1.5),
                            turn * LoopSeconds + i * LoopSeconds / 4 + 0.005,
                            pan: 0.5 * Math.Cos(i * Math.PI / 2)
                        );
                }
                // Keep only the second round. It contains the reverb tail of the first, so it loops without a seam.
                var heard = Room.Box.Around(round, 0.4);
                return heard.Each(wave => wave[Wave.Samples(LoopSeconds)..]);
            }
        )
        {
            Loops = true,
        },
        new(
            "ScanCardFound",
            -23,
            random =>
                Play(
                    1.3,
                    track =>
                        track
                            .Add(Wood.Ratchet(2700, 0.5, random))
                            .Add(Wood.Click(Hz("D6"), 0.5, random), 0.06)
                            .Add(Orders.GlassBell(Hz("A5"), 0.25, 0.9), 0.06, pan: -0.2)
                            .Add(Orders.GlassBell(Hz("D6"), 0.28, 1.1), 0.15, pan: 0.2)
                )
        ),
        new(
            "ScanCardClaim",
            -20,
            random =>
                Play(
                    2.2,
                    track =>
                    {
                        track.Add(Orders.Gust(0.4, 500, 3000, 0.7, random, 0.7), 0, 0.6, -0.3);
                        track.Add(Cards.Paper(0.7, random), 0.33);
                        track.Add(Wood.Thud(0.7, random), 0.36);
                        string[] rise = ["D5", "F5", "A5", "C6", "D6"];
                        for (var i = 0; i < rise.Length; i++)
                            track.Add(Orders.GlassBell(Hz(rise[i]), 0.24, 1.7), 0.37 + 0.06 * i, pan: -0.4 + 0.2 * i);
                        track.Add(Orders.Marimba(Hz("D4"), 0.6, random), 0.37);
                        track.Add(Orders.Marimba(Hz("A4"), 0.5, random), 0.38);
                    }
                )
        ),
    ];
}
