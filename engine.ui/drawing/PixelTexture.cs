namespace Engine.UI;

/// <summary>A texture whose pixels come from memory, or are copied out of a render texture.</summary>
public sealed class PixelTexture : Texture
{
    private Color32[]? pixels;
    private int changedFrom;
    private int changedTo;
    private bool isReleased;

    public PixelTexture(int width, int height)
        : base(width, height) => changedTo = height;

    public PixelTexture(int width, int height, Color32[] pixels)
        : this(width, height)
    {
        if (pixels.Length != width * height)
            throw new ArgumentException($"{width}x{height} pixels are not {pixels.Length}", nameof(pixels));
        this.pixels = pixels;
    }

    /// <summary>
    /// The pixels, bottom row first. Call <see cref="MarkChanged()"/> after writing. Empty after <see cref="ReleasePixels"/>.
    /// </summary>
    public Span<Color32> Pixels => isReleased ? default : pixels ??= new Color32[Width * Height];

    /// <summary>Whether the pixels exist in memory. They are allocated on the first access to <see cref="Pixels"/>.</summary>
    public bool HasPixels => pixels is not null;

    public void MarkChanged() => MarkChanged(0, Height);

    public void MarkChanged(int firstRow, int rowCount)
    {
        changedFrom = changedFrom == changedTo ? firstRow : Math.Min(changedFrom, firstRow);
        changedTo = Math.Max(changedTo, firstRow + rowCount);
        Version++;
    }

    /// <summary>Returns the rows changed since the last call, so that the renderer need not upload a whole atlas for one glyph.</summary>
    public (int FirstRow, int RowCount) TakeChangedRows()
    {
        var rows = (changedFrom, changedTo - changedFrom);
        changedFrom = 0;
        changedTo = 0;
        return rows;
    }

    /// <summary>Whether the pixels stay in memory after the renderer has uploaded them.</summary>
    public bool KeepsPixels { get; set; } = true;

    public void ReleasePixels()
    {
        pixels = null;
        isReleased = true;
    }

    /// <summary>Called by the renderer after it has drawn into the texture. Releases the outdated pixels in memory.</summary>
    public void MarkDrawn()
    {
        ReleasePixels();
        TakeChangedRows();
        Version++;
    }
}
