namespace Sounds;

/// <summary>How one sound is generated, and its loudness relative to the others.</summary>
/// <param name="Name">By which the game asks for it.</param>
/// <param name="Loudness">In decibels: of the loudest moment of an effect, of the whole of a piece of music.</param>
/// <param name="Make">Gets its own random numbers, the same at every run.</param>
/// <param name="Takes">Several takes keep a sound that is heard often from sounding like a machine.</param>
public sealed record Recipe(string Name, double Loudness, Func<Random, Track> Make, int Takes = 1)
{
    public bool IsMusic { get; init; }

    public bool Loops { get; init; }

    /// <summary>File names without their ending.</summary>
    public IEnumerable<string> Files => Takes == 1 ? [Name] : Enumerable.Range(1, Takes).Select(take => $"{Name}-{take}");

    public Track Render(string file)
    {
        var track = Make(new Random(Seed(file)));
        if (!Loops)
            track.WithoutSilence();
        var gain = Math.Pow(10, (Loudness - Measure(track)) / 20);
        return track.Times(gain).Limited();
    }

    public double Measure(Track track) => IsMusic ? Sounds.Loudness.OfPiece(track) : Sounds.Loudness.OfShort(track);

    private static int Seed(string text) => text.Aggregate(17, (seed, letter) => unchecked(seed * 31 + letter));
}
