using System.Collections.Concurrent;
using System.Text.Json;

/// <summary>
/// The carved pieces that the interface is made of: buttons, panels, stones, gems, emblems. Each is read when a screen
/// first asks for it.
/// </summary>
public sealed class Pieces
{
    private static readonly JsonSerializerOptions Format = new(JsonSerializerDefaults.Web) { RespectRequiredConstructorParameters = true };

    private readonly ConcurrentDictionary<string, Sprite> sprites = new(),
        scenes = new();
    private readonly Dictionary<string, Piece> pieces;
    private readonly string folder = Path.Combine(World.Current.Application.ContentFolder, "pictures");

    public Pieces()
    {
        using var file = File.OpenRead(Path.Combine(folder, "pieces.json"));
        pieces = JsonSerializer.Deserialize<Dictionary<string, Piece>>(file, Format)!;
    }

    public Sprite this[string name] => sprites.GetOrAdd(name, Load);

    /// <summary>A whole picture: a playmat, or the land behind the menu.</summary>
    public Sprite Scene(string name) => scenes.GetOrAdd(name, name => new Sprite(LoadTexture("scenes", name)) { Name = name });

    private Sprite Load(string name)
    {
        if (!pieces.TryGetValue(name, out var piece))
            throw new ArgumentException($"No piece of the interface is called '{name}'");
        var border = piece.Border ?? [0, 0, 0, 0];
        var scale = piece.PixelsPerUnit;
        return new Sprite(LoadTexture("pieces", name))
        {
            Name = name,
            PixelsPerUnit = scale,
            Border = new Edges(border[0] * scale, border[1] * scale, border[2] * scale, border[3] * scale),
        };
    }

    private PixelTexture LoadTexture(string kind, string name)
    {
        var texture = PictureFile.Load(Path.Combine(folder, kind, name + ".webp"), hasMipmaps: true);
        texture.KeepsPixels = false;
        return texture;
    }

    /// <param name="PixelsPerUnit">Of the picture, for one unit of the layout.</param>
    /// <param name="Border">From the left clockwise, in units: what keeps its width when the piece is stretched.</param>
    private sealed record Piece(float PixelsPerUnit, float[]? Border = null);
}
