namespace Engine.UI;

/// <summary>A picture that the GPU samples. Colours are premultiplied by their alpha; the first row is the lowest.</summary>
public abstract class Texture(int width, int height)
{
    public int Width { get; } = width > 0 ? width : throw new ArgumentOutOfRangeException(nameof(width), width, "a texture has pixels");

    public int Height { get; } =
        height > 0 ? height : throw new ArgumentOutOfRangeException(nameof(height), height, "a texture has pixels");

    public string Name { get; set; } = "";

    public bool HasMipmaps { get; init; }

    /// <summary>Repeats beyond its edges in place of stretching its last pixel.</summary>
    public bool Repeats { get; init; }

    /// <summary>Keeps hard pixels when it is drawn larger.</summary>
    public bool IsPixelated { get; init; }

    /// <summary>Nothing shines through it anywhere, so the GPU keeps 24 bits of each pixel.</summary>
    public bool IsOpaque { get; init; }

    /// <summary>Rises with every change of the pixels.</summary>
    public int Version { get; private protected set; } = 1;

    public override string ToString() => $"{(Name.Length > 0 ? Name : GetType().Name)} {Width}x{Height}";
}

/// <summary>What an off-screen camera draws into. It holds pixels only on the GPU.</summary>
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

    /// <summary>Row by row from the lowest; call <see cref="MarkChanged()"/> after writing. Empty once released.</summary>
    public Span<Color32> Pixels => isReleased ? default : pixels ??= new Color32[Width * Height];

    /// <summary>There is a copy in memory. Where nobody has asked for it, there is none: one that is only drawn into needs no room.</summary>
    public bool HasPixels => pixels is not null;

    public void MarkChanged() => MarkChanged(0, Height);

    public void MarkChanged(int firstRow, int rowCount)
    {
        changedFrom = changedFrom == changedTo ? firstRow : Math.Min(changedFrom, firstRow);
        changedTo = Math.Max(changedTo, firstRow + rowCount);
        Version++;
    }

    /// <summary>For the renderer: the rows to upload since it last asked, so that one new glyph does not move a whole atlas.</summary>
    public (int FirstRow, int RowCount) TakeChangedRows()
    {
        var rows = (changedFrom, changedTo - changedFrom);
        changedFrom = 0;
        changedTo = 0;
        return rows;
    }

    /// <summary>Drops the copy in memory once the renderer has uploaded it.</summary>
    public bool KeepsPixels { get; set; } = true;

    public void ReleasePixels()
    {
        pixels = null;
        isReleased = true;
    }

    /// <summary>For the renderer: something was drawn into the texture, and the copy in memory no longer shows it.</summary>
    public void MarkDrawn()
    {
        ReleasePixels();
        TakeChangedRows();
        Version++;
    }
}
