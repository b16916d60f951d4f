namespace Art;

/// <summary>A whole image as data: the light, the sky, layers from back to front, and the post-processing.</summary>
public record Scene
{
    /// <summary>The width of a card's art, in units.</summary>
    public const float CardWidth = 256;
    public const float CardHeight = 358;

    public int Seed { get; init; } = 1;

    public Light Light { get; init; } = new();

    public Sky Sky { get; init; } = new();

    public IReadOnlyList<Layer> Layers { get; init; } = [];

    public Finish Finish { get; init; } = new();

    /// <param name="unit">Pixels per unit while painting, which is 1.5 times the output resolution.</param>
    public Picture Paint(Icons icons, float unit, float width = CardWidth, float height = CardHeight)
    {
        var picture = new Picture(width, height, unit, Seed, icons) { Light = Light };
        Sky.Draw(picture);
        foreach (var layer in Layers)
            layer.Draw(picture);
        Finish.Paint(picture);
        return picture;
    }
}

/// <summary>A scene with its own size, such as a playmat or the menu background.</summary>
public sealed record Landscape : Scene
{
    public float Width { get; init; }

    public float Height { get; init; }

    /// <summary>Output pixels per unit.</summary>
    public float Pixels { get; init; }
}
