namespace Desktop;

/// <summary>Everything about a texture that its GPU copy is created with.</summary>
internal readonly record struct TextureLayout(int Width, int Height, bool HasMipmaps, bool IsOpaque, bool Repeats, bool IsPixelated)
{
    public static TextureLayout Of(Texture texture) =>
        new(texture.Width, texture.Height, texture.HasMipmaps, texture.IsOpaque, texture.Repeats, texture.IsPixelated);
}
