namespace Art;

/// <summary>A subject that is built from many outlines of our own in place of one icon. Every hero is one.</summary>
public sealed record Drawing
{
    public const string HeroesFile = "content/art/heroes.json";
    public const string OthersFile = "content/art/drawings.json";

    /// <summary>The width of a hero's cut-out in units. It is wider than a card, so that shoulders and weapons are whole.</summary>
    public const float Width = 384;

    /// <summary>The drawing's name, only as a note for authors.</summary>
    public string? Name { get; init; }

    /// <summary>Bodies, fires and glows from back to front. An x of 0 is the middle of the figure.</summary>
    public IReadOnlyList<Layer> Layers { get; init; } = [];

    /// <summary>
    /// The hand beside the figure and what it holds, in front of <see cref="Layers"/>. Cards and round portraits are too
    /// narrow to show them.
    /// </summary>
    public IReadOnlyList<Layer> Held { get; init; } = [];

    /// <summary>
    /// Returns the layers centred on a card. Bodies that fit within the card's width may overlap its frame.
    /// </summary>
    public IEnumerable<Layer> OnCard(Icons icons)
    {
        return Centred(Layers, Scene.CardWidth)
            .Select(layer => layer is Body body ? body with { Figure = body.Shapes.All(IsWhole) } : layer);

        bool IsWhole(Shape shape) => shape.Extent(icons) is { Left: > 0, Right: < Scene.CardWidth };
    }

    /// <summary>Paints the drawing on a transparent background.</summary>
    /// <param name="unit">Pixels per unit while painting.</param>
    public Picture PaintAlone(Icons icons, int seed, float unit)
    {
        var lamp = new Light
        {
            X = 40,
            Y = 30,
            Colour = "#ffe8c8",
        };
        var picture = new Picture(Width, Scene.CardHeight, unit, seed, icons, transparent: true) { Light = lamp };
        foreach (var layer in Centred([.. Layers, .. Held], Width))
            layer.Draw(picture);
        new Finish
        {
            Vignette = 0,
            Brush = 0.7f,
            Grain = 0.01f,
            Exposure = 0.95f,
            Contrast = 1.07f,
            Saturation = 1.04f,
        }.PaintCutOut(picture);
        return picture;
    }

    private static IEnumerable<Layer> Centred(IEnumerable<Layer> layers, float width) =>
        layers.Select<Layer, Layer>(layer =>
            layer switch
            {
                Body body => body with { Key = Carving.Lamp, Shapes = [.. body.Shapes.Select(shape => shape.MovedRight(width / 2))] },
                Fire fire => fire with { Shapes = [.. fire.Shapes.Select(shape => shape.MovedRight(width / 2))] },
                Glow glow => glow with { X = glow.X + width / 2 },
                _ => throw new InvalidDataException($"A drawing cannot have a layer of the kind {layer.GetType().Name}"),
            }
        );
}
