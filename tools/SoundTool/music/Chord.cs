namespace Sounds;

/// <summary>
/// A bass note with the notes that fit above it. The upper voices stay in D minor pentatonic, which has no dissonances. Only the
/// bass leaves that scale, which gives each chord its colour. The exception is A major, which leads back to D minor.
/// </summary>
public sealed record Chord(int Bass, int[] Tones)
{
    private const int C = 0;
    private const int CSharp = 1;
    private const int D = 2;
    private const int E = 4;
    private const int F = 5;
    private const int G = 7;
    private const int A = 9;
    private const int Bb = 10;

    private static readonly Dictionary<string, Chord> Named = new()
    {
        ["Dm"] = new(D, [D, F, A]),
        ["Dm7"] = new(D, [F, A, C]),
        ["F"] = new(F, [F, A, C]),
        ["F/A"] = new(A, [F, A, C]),
        ["Gm"] = new(G, [G, D, F]),
        ["Am"] = new(A, [A, C, G]),
        ["Asus"] = new(A, [A, D, G]),
        ["A"] = new(A, [A, CSharp, E]),
        ["Bb"] = new(Bb, [D, F, A]),
        ["C"] = new(C, [C, G, D]),
        ["C/E"] = new(E, [C, G, D]),
    };

    /// <summary>Reads chords of one bar each, such as "Dm Bb F"; two that share a bar are joined by a comma.</summary>
    public static List<(double Beat, double Beats, Chord Chord)> Read(string text, double at, double beatsOfBar)
    {
        var chords = new List<(double, double, Chord)>();
        foreach (var bar in text.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            var names = bar.Split(',');
            foreach (var name in names)
            {
                chords.Add((at, beatsOfBar / names.Length, Named[name]));
                at += beatsOfBar / names.Length;
            }
        }
        return chords;
    }

    /// <summary>The bass as a key from <paramref name="lowest"/> up.</summary>
    public int BassKey(int lowest) => lowest + (Bass - lowest % 12 + 12) % 12;

    /// <summary>
    /// Returns the voicing of the chord in which each voice moves least from <paramref name="before"/>.
    /// </summary>
    public int[] Voiced(int[]? before, int voices, int centre)
    {
        var ladder = Enumerable.Range(centre - 16, 33).Where(key => Tones.Contains(key % 12)).ToArray();
        var target = before ?? [.. Enumerable.Range(0, voices).Select(voice => centre - 5 + voice * 10 / Math.Max(1, voices - 1))];
        return Enumerable
            .Range(0, ladder.Length - voices + 1)
            .Select(start => ladder[start..(start + voices)])
            .MinBy(keys => keys.Zip(target, (key, old) => Math.Abs(key - old)).Sum() + 0.6 * Math.Abs(keys.Average() - centre))!;
    }
}
