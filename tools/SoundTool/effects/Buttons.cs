using static Sounds.Table;

namespace Sounds;

/// <summary>The sounds of buttons and other controls.</summary>
internal static class Buttons
{
    private const double Click = -27;
    private const double Answer = -25;

    public static readonly Recipe[] All =
    [
        // Next and previous are both two wood clicks, rising for one and falling for the other.
        new(
            "NextScreen",
            Click,
            random =>
                Play(
                    0.2,
                    track =>
                        track.Add(Wood.Click(Hz("A6"), 0.7, random), pan: -0.1).Add(Wood.Click(Hz("D7"), 0.45, random), 0.045, pan: 0.1)
                ),
            Takes: 3
        ),
        new(
            "PrevScreen",
            Click,
            random =>
                Play(
                    0.2,
                    track =>
                        track.Add(Wood.Click(Hz("A6"), 0.6, random), pan: 0.1).Add(Wood.Click(Hz("F6"), 0.55, random), 0.045, pan: -0.1)
                ),
            Takes: 3
        ),
        new(
            "BoldButton",
            Answer,
            random =>
                Play(
                    0.6,
                    track =>
                        track
                            .Add(Wood.Knock(310, 0.7, random))
                            .Add(Wood.Click(Hz("D6"), 0.5, random), 0.004)
                            .Add(Orders.Marimba(Hz("D4"), 0.35, random), 0.006)
                )
        ),
        new(
            "PlayButton",
            -22,
            random =>
                Play(
                    1,
                    track =>
                        track
                            .Add(Wood.Knock(310, 0.7, random))
                            .Add(Drum.Beat(73.4, 0.5, 0.2, random))
                            .Add(Orders.Marimba(Hz("D4"), 0.6, random), 0.004, pan: -0.2)
                            .Add(Orders.BrassTongue(Hz("F4"), 0.4, random, 0.8), 0.008, pan: 0.1)
                            .Add(Orders.BrassTongue(Hz("C5"), 0.4, random, 0.8), 0.012, pan: 0.2)
                )
        ),
        // Two dull, falling knocks.
        new(
            "InvalidMove",
            Answer,
            random =>
                Play(
                    0.5,
                    track =>
                        track
                            .Add(Wood.Knock(455, 0.8, random), pan: -0.1)
                            .Add(Muted(Hz("F4"), 0.5, random), 0.002)
                            .Add(Wood.Knock(345, 0.7, random), 0.13, pan: 0.1)
                            .Add(Muted(Hz("D4"), 0.5, random), 0.132)
                )
        ),
        // A ratchet that slips back by a tooth.
        new(
            "UIFailAction",
            Answer,
            random =>
                Play(
                    0.4,
                    track =>
                        track
                            .Add(Wood.Ratchet(2100, 0.5, random), pan: 0.1)
                            .Add(Wood.Ratchet(1650, 0.5, random), 0.06, pan: -0.1)
                            .Add(Wood.Knock(330, 0.8, random), 0.1)
                            .Add(Muted(Hz("D3"), 0.4, random), 0.1)
                )
        ),
        new(
            "BuyLoot",
            -20,
            random =>
                Play(
                    1.9,
                    track =>
                    {
                        track.Add(Wood.Knock(240, 0.7, random)); // the lid
                        var at = 0.09;
                        for (var coin = 0; coin < 6; coin++)
                        {
                            Coin(track, at, 0.5 - 0.04 * coin, 0.5 * (random.NextDouble() * 2 - 1), random);
                            at += 0.05 + 0.05 * random.NextDouble();
                        }
                        string[] rise = ["F5", "A5", "C6", "F6"];
                        for (var i = 0; i < rise.Length; i++)
                            track.Add(Orders.BrassTongue(Hz(rise[i]), 0.34 + 0.04 * i, random, 1.2), 0.3 + 0.085 * i, pan: -0.3 + 0.2 * i);
                    }
                )
        ),
    ];

    /// <summary>A coin falls on wood, jumps and settles; each jump is lower than the one before.</summary>
    public static void Coin(Track track, double at, double strength, double pan, Random random)
    {
        var coin = Material
            .Brass.Made(3300 + 1500 * random.NextDouble(), (1, 1), (1.73, 0.8), (2.33, 0.6), (3.01, 0.45), (3.91, 0.3))
            .Modes.Select(mode => mode with { Seconds = Math.Min(mode.Seconds, 0.28) });
        var disc = new Body(coin);
        var gap = 0.085 + 0.03 * random.NextDouble();
        for (var jump = 0; jump < 5; jump++)
        {
            track.Add(disc.Ring(Body.Contact(0.00018, 0.4, random), 0.35), at, 0.32 * strength, pan);
            track.Add(Wood.Click(1250, 0.35 * strength, random), at, 1, pan);
            at += gap;
            gap *= 0.58;
            strength *= 0.55;
        }
    }

    /// <summary>A damped marimba note.</summary>
    public static float[] Muted(double hertz, double strength, Random random) =>
        Orders.Marimba(hertz, strength, random, soft: 2).Shaped(t => Math.Exp(-t * 16)).FadedOut(0.1);
}
