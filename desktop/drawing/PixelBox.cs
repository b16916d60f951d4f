namespace Desktop;

/// <summary>A rectangle of whole pixels, from the bottom left. The right and top edges lie outside it.</summary>
public readonly record struct PixelBox(int Left, int Bottom, int Right, int Top)
{
    public int Width => Math.Max(0, Right - Left);

    public int Height => Math.Max(0, Top - Bottom);

    public int Area => Width * Height;

    public bool IsEmpty => Right <= Left || Top <= Bottom;

    /// <summary>The pixels whose centres lie in <paramref name="rect"/>.</summary>
    public static PixelBox Of(Rect rect) =>
        new((int)MathF.Round(rect.XMin), (int)MathF.Round(rect.YMin), (int)MathF.Round(rect.XMax), (int)MathF.Round(rect.YMax));

    public bool Overlaps(PixelBox other) => !Intersect(other).IsEmpty;

    public PixelBox Intersect(PixelBox other) =>
        new(Math.Max(Left, other.Left), Math.Max(Bottom, other.Bottom), Math.Min(Right, other.Right), Math.Min(Top, other.Top));

    /// <summary>The smallest box around both.</summary>
    public PixelBox Union(PixelBox other) =>
        IsEmpty
            ? other
            : new(Math.Min(Left, other.Left), Math.Min(Bottom, other.Bottom), Math.Max(Right, other.Right), Math.Max(Top, other.Top));
}
