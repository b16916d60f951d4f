namespace Engine.UI;

/// <summary>An image that the GPU samples. Its alpha is premultiplied, and its first row is the bottom one.</summary>
public abstract class Texture(int width, int height)
{
    public int Width { get; } = width > 0 ? width : throw new ArgumentOutOfRangeException(nameof(width), width, "a texture has pixels");

    public int Height { get; } =
        height > 0 ? height : throw new ArgumentOutOfRangeException(nameof(height), height, "a texture has pixels");

    public string Name { get; set; } = "";

    public bool HasMipmaps { get; init; }

    /// <summary>Whether texture coordinates outside 0 to 1 wrap around. Otherwise they are clamped.</summary>
    public bool Repeats { get; init; }

    /// <summary>Whether the texture is magnified without filtering.</summary>
    public bool IsPixelated { get; init; }

    /// <summary>Whether the texture has no transparency. The GPU then stores 24 bits for each pixel.</summary>
    public bool IsOpaque { get; init; }

    /// <summary>Whether changes only fill areas that were never drawn, as in an atlas. What is on the screen then stays valid.</summary>
    public bool IsAppendOnly { get; init; }

    /// <summary>Incremented whenever the pixels change.</summary>
    public int Version { get; private protected set; } = 1;

    public override string ToString() => $"{(Name.Length > 0 ? Name : GetType().Name)} {Width}x{Height}";
}

/// <summary>A texture that a camera renders into. Its pixels exist only on the GPU.</summary>
public sealed class RenderTexture(int width, int height) : Texture(width, height)
{
    public bool HasDepth { get; init; }
}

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
