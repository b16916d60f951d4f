using System.Numerics;

/// <summary>How one family of cosmetics is drawn in its list and in the large preview.</summary>
/// <param name="Rounding">The corner radius as a share of the shorter side: 0.5 makes a circle.</param>
/// <param name="HasRim">Whether the picture needs a gold line, because it has no edge of its own.</param>
public sealed record CosmeticLayout(Vector2 EntrySize, int Columns, Vector2 PreviewSize, float Rounding, bool HasRim)
{
    public static readonly CosmeticLayout CardBacks = new(new(146, 204), Columns: 4, new(244, 341), Rounding: 0.05f, HasRim: false);
    public static readonly CosmeticLayout Playmats = new(new(312, 150), Columns: 2, new(460, 221), Rounding: 0.06f, HasRim: true);
    public static readonly CosmeticLayout Stamps = new(new(136, 136), Columns: 4, new(290, 290), Rounding: 0.5f, HasRim: false);
    public static readonly CosmeticLayout Avatars = new(new(136, 136), Columns: 4, new(290, 290), Rounding: 0.5f, HasRim: true);

    public float RadiusOf(Vector2 size) => Rounding * Math.Min(size.X, size.Y);
}
