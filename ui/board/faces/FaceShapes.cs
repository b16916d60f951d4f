using System.Numerics;

/// <summary>
/// The flat shapes of a card's face. They are white, so that they can be tinted. Painted parts come from <see cref="UISprites"/>.
/// </summary>
public sealed class FaceShapes
{
    /// <summary>Draws a sprite as a flat silhouette, without its soft shadow.</summary>
    public static readonly Material Silhouette = new(
        new Shader("UI/Silhouette", "vec4 shade() { return tinted(vec4(smoothstep(0.6, 0.95, texture(picture, uv0).a))); }")
    );

    private const int PixelsPerUnit = 4;
    private const float Rounding = 3;

    /// <summary>The box behind a keyword, more opaque at the top.</summary>
    public Sprite Box { get; } =
        Draw(new Vector2(24, 18), Rounding + 1, static (at, size) => Inside(ToBox(at, size)) * (0.867f - 0.267f * at.Y / size.Y));

    /// <summary>A hairline round the same box.</summary>
    public Sprite BoxRim { get; } =
        Draw(new Vector2(24, 18), Rounding + 1, static (at, size) => Inside(ToBox(at, size)) - Inside(ToBox(at, size) + 0.5f));

    /// <summary>The separator between the words of the last line.</summary>
    public Sprite Diamond { get; } =
        Draw(
            new Vector2(5, 5),
            0,
            static (at, size) => Inside((MathF.Abs(at.X - size.X / 2) + MathF.Abs(at.Y - size.Y / 2) - 2.12f) * 0.707f)
        );

    /// <summary>The glow behind an element gem.</summary>
    public Sprite Glow { get; } =
        Draw(new Vector2(44, 44), 0, static (at, size) => 0.8f * Math.Clamp((20.4f - (at - size / 2).Length()) / 5, 0, 1));

    private static float ToBox(Vector2 at, Vector2 size)
    {
        var beyond = Vector2.Abs(at - size / 2) - size / 2 + new Vector2(Rounding);
        return Vector2.Max(beyond, Vector2.Zero).Length() + Math.Min(Math.Max(beyond.X, beyond.Y), 0) - Rounding;
    }

    /// <summary>Returns a pixel's coverage from the distance between its centre and the edge.</summary>
    private static float Inside(float distance) => Math.Clamp(0.5f - distance * PixelsPerUnit, 0, 1);

    /// <param name="size">In units.</param>
    /// <param name="border">The nine-slice border on all sides.</param>
    /// <param name="cover">Returns the coverage at a position from the upper left.</param>
    private static Sprite Draw(Vector2 size, float border, Func<Vector2, Vector2, float> cover)
    {
        var picture = new PixelTexture((int)size.X * PixelsPerUnit, (int)size.Y * PixelsPerUnit) { Name = "Face shape", HasMipmaps = true };
        for (var y = 0; y < picture.Height; y++)
        {
            for (var x = 0; x < picture.Width; x++)
            {
                var value = (byte)(cover(new Vector2(x + 0.5f, picture.Height - y - 0.5f) / PixelsPerUnit, size) * 255 + 0.5f);
                picture.Pixels[y * picture.Width + x] = new Color32(value, value, value, value);
            }
        }
        return new Sprite(picture) { PixelsPerUnit = PixelsPerUnit, Border = border * PixelsPerUnit };
    }
}
