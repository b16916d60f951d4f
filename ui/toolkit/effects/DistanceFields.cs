/// <summary>
/// Creates signed distance fields: textures that are half opaque on a shape's edge, more inside and less outside.
/// <see cref="UmBongo"/> draws outlines from them that are sharp at any size.
/// </summary>
public sealed class DistanceFields
{
    private const int UnitsPerPixel = 2;

    private readonly Dictionary<(float, float, float, float), Sprite> known = [];

    /// <summary>Returns the field of a rounded rectangle or a circle.</summary>
    /// <param name="reach">How far the field extends outside and inside the edge.</param>
    public Sprite Rounded(float width, float height, float radius, float reach)
    {
        if (known.TryGetValue((width, height, radius, reach), out var sprite))
            return sprite;
        var across = (int)MathF.Ceiling((width + 2 * reach) / UnitsPerPixel);
        var up = (int)MathF.Ceiling((height + 2 * reach) / UnitsPerPixel);
        var field = new PixelTexture(across, up) { Name = "Distance field" };
        for (var y = 0; y < up; y++)
        {
            for (var x = 0; x < across; x++)
            {
                var beyondX = MathF.Abs((x + 0.5f) / across - 0.5f) * (width + 2 * reach) - width / 2 + radius;
                var beyondY = MathF.Abs((y + 0.5f) / up - 0.5f) * (height + 2 * reach) - height / 2 + radius;
                var corner = MathF.Sqrt(MathF.Pow(Math.Max(beyondX, 0), 2) + MathF.Pow(Math.Max(beyondY, 0), 2));
                var distance = corner + Math.Min(Math.Max(beyondX, beyondY), 0) - radius;
                var depth = (byte)Math.Clamp(127.5f - distance / reach * 127.5f, 0, 255);
                field.Pixels[y * across + x] = new Color32(depth, depth, depth, depth);
            }
        }
        return known[(width, height, radius, reach)] = new Sprite(field) { PixelsPerUnit = 1f / UnitsPerPixel };
    }
}
