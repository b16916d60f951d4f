namespace Sounds;

/// <summary>Plays effects in their shared setting: one table in a small wooden room.</summary>
internal static class Table
{
    public static Track Play(double seconds, Action<Track> hands, double room = 0.3)
    {
        var dry = new Track(seconds + 0.5);
        hands(dry);
        return Room.Box.Around(dry, room);
    }

    /// <summary>The quarter turn of a card: a ratchet clicks three times while it moves, then it lies on felt.</summary>
    public static void QuarterTurn(Track track, double at, double strength, Random random)
    {
        // Where a smooth turn of 400 ms has passed one, two and three quarters of its way.
        ReadOnlySpan<double> teeth = [0.130, 0.200, 0.270];
        for (var i = 0; i < teeth.Length; i++)
            track.Add(
                Wood.Ratchet(2630 + 150 * i + 60 * random.NextDouble(), strength * (0.6 + 0.1 * i), random),
                at + teeth[i],
                pan: 0.12 * (i - 1)
            );
        track.Add(Wood.Thud(strength, random), at + 0.4);
    }

    public static double Hz(string name) => Pitch.Hertz(name);
}
