using System.Text.Json;

/// <summary>
/// The UI sprites by name: buttons, panels, stones, gems, emblems. Each is loaded when a screen
/// first asks for it.
/// </summary>
public sealed class UISprites
{
    /// <summary>It always fills the window, so it is never much reduced, and mipmaps would only double the cost of its pixels.</summary>
    private const string Table = "table";

    private static readonly JsonSerializerOptions Format = new(JsonSerializerDefaults.Web) { RespectRequiredConstructorParameters = true };

    private readonly SpriteCache sprites;
    private readonly SpriteCache scenes;
    private readonly Dictionary<string, SpriteEntry> entries;
    private readonly string folder = Path.Combine(World.Current.Application.ContentFolder, "pictures");

    public UISprites()
    {
        using var file = File.OpenRead(Path.Combine(folder, "sprites.json"));
        entries = JsonSerializer.Deserialize<Dictionary<string, SpriteEntry>>(file, Format)!;
        sprites = new SpriteCache(Load);
        scenes = new SpriteCache(LoadScene);
    }

    public Sprite this[string name] => sprites[name];

    public bool Contains(string name) => entries.ContainsKey(name);

    /// <summary>Returns a full-screen background, such as a playmat or the main menu scene.</summary>
    public Sprite Scene(string name) => scenes[name];

    /// <summary>Starts to decode a sprite on the thread pool, so that the frame which first shows it need not.</summary>
    public void Preload(string name) => sprites.Preload(name);

    /// <inheritdoc cref="Preload"/>
    public void PreloadScene(string name) => scenes.Preload(name);

    /// <inheritdoc cref="SpriteCache.Release"/>
    public void Release()
    {
        sprites.Release();
        scenes.Release();
    }

    private Sprite LoadScene(string name) => new(LoadTexture("scenes", name)) { Name = name };

    private Sprite Load(string name)
    {
        if (!entries.TryGetValue(name, out var entry))
            throw new ArgumentException($"No UI sprite is named '{name}'");
        var border = entry.Border ?? [0, 0, 0, 0];
        var scale = entry.PixelsPerUnit;
        return new Sprite(LoadTexture("sprites", name, hasMipmaps: name != Table))
        {
            Name = name,
            PixelsPerUnit = scale,
            Border = new Edges(border[0] * scale, border[1] * scale, border[2] * scale, border[3] * scale),
        };
    }

    private PixelTexture LoadTexture(string kind, string name, bool hasMipmaps = true)
    {
        var texture = PictureFile.Load(Path.Combine(folder, kind, name + ".webp"), hasMipmaps);
        texture.KeepsPixels = false;
        return texture;
    }

    /// <param name="PixelsPerUnit">Texture pixels for each layout unit.</param>
    /// <param name="Border">The nine-slice border in layout units: left, top, right, bottom.</param>
    private sealed record SpriteEntry(float PixelsPerUnit, float[]? Border = null);
}
