namespace Engine.UI;

/// <summary>A texture of one or two bytes for each pixel, such as a plane of a video frame. Shaders read them as red and green.</summary>
public sealed class ByteTexture(int width, int height, int channels) : Texture(width, height)
{
    private readonly byte[] bytes = new byte[width * height * channels];

    public int Channels { get; } =
        channels is 1 or 2 ? channels : throw new ArgumentOutOfRangeException(nameof(channels), channels, "must be 1 or 2");

    public ReadOnlySpan<byte> Bytes => bytes;

    /// <summary>Replaces all pixels. The first row lies at v = 0.</summary>
    public void Load(ReadOnlySpan<byte> pixels)
    {
        if (pixels.Length != bytes.Length)
            throw new ArgumentException($"{this} takes {bytes.Length} bytes, not {pixels.Length}", nameof(pixels));
        pixels.CopyTo(bytes);
        Version++;
    }
}
