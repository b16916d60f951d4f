namespace Sounds;

/// <summary>How one sound is generated, and its loudness relative to the others.</summary>
/// <param name="Name">The name by which the game plays it.</param>
/// <param name="Loudness">In decibels: the loudest moment of an effect, or the average of a piece of music.</param>
/// <param name="Make">Generates the sound from a random generator with a fixed seed.</param>
/// <param name="Takes">The number of variations, which keep a frequent sound from being repetitive.</param>
public sealed record Recipe(string Name, double Loudness, Func<Random, Track> Make, int Takes = 1)
{
    /// <summary>The codec raises some peaks by up to 15 %, and the file must stay below <see cref="Levels.MaxPeak"/>.</summary>
    private const double PeakBeforeCoding = 0.27;

    private const int MaxLevelPasses = 5;

    /// <summary>In decibels.</summary>
    private const double LoudnessTolerance = 0.05;

    public bool IsMusic { get; init; }

    public bool Loops { get; init; }

    /// <summary>File names without their ending.</summary>
    public IEnumerable<string> Files => Takes == 1 ? [Name] : Enumerable.Range(1, Takes).Select(take => $"{Name}-{take}");

    public Track Render(string file)
    {
        var track = Make(new Random(Seed(file)));
        if (!Loops)
            track.WithoutSilence();

        // Limiting the peaks costs a little loudness. Repeating both steps restores it.
        var missing = Loudness - Measure(track);
        for (var pass = 0; pass < MaxLevelPasses; pass++)
        {
            track.Times(Math.Pow(10, missing / 20)).Limited(PeakBeforeCoding);
            missing = Loudness - Measure(track);
            if (Math.Abs(missing) < LoudnessTolerance)
                break;
        }
        return track;
    }

    public double Measure(Track track) => IsMusic ? Sounds.Loudness.OfMusic(track) : Sounds.Loudness.OfShort(track);

    private static int Seed(string text) => text.Aggregate(17, (seed, letter) => unchecked(seed * 31 + letter));
}
