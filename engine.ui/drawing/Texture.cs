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
public sealed class RenderTexture(int width, int height) : Texture(width, height);
