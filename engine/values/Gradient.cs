namespace Engine;

public readonly record struct ColorKey(float Time, Color Color);

public readonly record struct AlphaKey(float Time, float Alpha);

/// <summary>An immutable colour gradient over the range 0 to 1. Without alpha keys, the colours' own alpha is used.</summary>
public sealed class Gradient
{
    private readonly ColorKey[] colors;
    private readonly AlphaKey[] alphas;

    /// <summary>Creates a plain white gradient.</summary>
    public Gradient()
        : this([new ColorKey(0, Color.White)]) { }

    [Newtonsoft.Json.JsonConstructor]
    public Gradient(IEnumerable<ColorKey> colors, IEnumerable<AlphaKey>? alphas = null)
    {
        this.colors = [.. colors.OrderBy(static key => key.Time)];
        this.alphas = alphas is null ? [] : [.. alphas.OrderBy(static key => key.Time)];
        if (this.colors.Length == 0)
            throw new ArgumentException("a gradient needs a colour", nameof(colors));
    }

    public static Gradient Between(Color from, Color to) => new([new ColorKey(0, from), new ColorKey(1, to)]);

    public IReadOnlyList<AlphaKey> Alphas => alphas;

    /// <summary>Returns a white gradient in which only the alpha changes.</summary>
    public static Gradient FromAlpha(params AlphaKey[] alphas) => new([new ColorKey(0, Color.White)], alphas);

    public Color At(float time)
    {
        var next = 0;
        while (next < colors.Length && colors[next].Time <= time)
            next++;
        var color =
            next == 0 ? colors[0].Color
            : next == colors.Length ? colors[^1].Color
            : Color.Lerp(
                colors[next - 1].Color,
                colors[next].Color,
                (time - colors[next - 1].Time) / (colors[next].Time - colors[next - 1].Time)
            );
        return alphas.Length == 0 ? color : color with { A = AlphaAt(time) };
    }

    private float AlphaAt(float time)
    {
        var next = 0;
        while (next < alphas.Length && alphas[next].Time <= time)
            next++;
        if (next == 0)
            return alphas[0].Alpha;
        if (next == alphas.Length)
            return alphas[^1].Alpha;
        var (from, to) = (alphas[next - 1], alphas[next]);
        return from.Alpha + (to.Alpha - from.Alpha) * (time - from.Time) / (to.Time - from.Time);
    }
}
