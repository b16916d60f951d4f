namespace Art;

/// <summary>A whole picture as data: the lamp, the sky behind everything, layers from back to front, and the finish.</summary>
public record Scene
{
    /// <summary>What a card's art measures, in units.</summary>
    public const float CardWidth = 256;
    public const float CardHeight = 358;

    public int Seed { get; init; } = 1;

    public Light Light { get; init; } = new();

    public Sky Sky { get; init; } = new();

    public IReadOnlyList<Layer> Layers { get; init; } = [];

    public Finish Finish { get; init; } = new();

    /// <param name="unit">Pixels for each unit while painting: half as many again as are kept.</param>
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

/// <summary>A picture of its own size: playmats, the menu's land.</summary>
public sealed record Landscape : Scene
{
    public float Width { get; init; }

    public float Height { get; init; }

    /// <summary>Output pixels per unit.</summary>
    public float Pixels { get; init; }
}
