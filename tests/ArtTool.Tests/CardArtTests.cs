using Art;
using Newtonsoft.Json.Linq;

public class CardArtTests
{
    private readonly Icons icons;
    private readonly Dictionary<string, Surroundings> environments;
    private readonly Dictionary<string, CardArt> cards;

    public CardArtTests()
    {
        var root = AppContext.BaseDirectory;
        while (!File.Exists(Path.Combine(root, "content/README.md")))
            root = Path.GetDirectoryName(root)!;
        Directory.SetCurrentDirectory(root);
        icons = Icons.Load(IconShelf.File);
        environments = Data.Load("content/art/environments.json").As<Dictionary<string, Surroundings>>();
        cards = Data.Load(CardArt.File).As<Dictionary<string, CardArt>>();
    }

    [Fact]
    public void EveryCardHasItsPicture()
    {
        var ids = Directory
            .EnumerateFiles("content/cards", "*.json")
            .SelectMany(file => JArray.Parse(File.ReadAllText(file)))
            .Select(card => (string)card["id"]!);
        ids.Where(id => !cards.ContainsKey(id) || !File.Exists($"content/pictures/cards/{id}.webp")).ShouldBeEmpty();
    }

    [Fact]
    public void EveryPieceInTheListIsThere() =>
        Data.Load("content/pictures/pieces.json")
            .Properties()
            .Where(piece => !File.Exists($"content/pictures/pieces/{piece.Name}.webp"))
            .ShouldBeEmpty();

    /// <summary>A changed icon or word would otherwise be found only when someone paints that card again.</summary>
    [Fact]
    public void EveryCardCanBeComposed()
    {
        foreach (var (id, art) in cards)
        foreach (var shape in art.Compose(int.Parse(id), environments, icons).Layers.OfType<Body>().SelectMany(body => body.Shapes))
            if (shape.Icon is not null)
                icons[shape.Icon].ShouldNotBeNull();
    }

    [Fact]
    public void TheSameSeedGivesTheSamePicture()
    {
        var scene = cards["3004"].Compose(3004, environments, icons);
        using var one = scene.Paint(icons, 0.5f).Image(0.5f);
        using var other = scene.Paint(icons, 0.5f).Image(0.5f);
        one.GetPixelSpan().SequenceEqual(other.GetPixelSpan()).ShouldBeTrue();
        one.GetPixelSpan().IndexOfAnyExcept(one.GetPixelSpan()[0]).ShouldBeGreaterThan(0);
    }
}
