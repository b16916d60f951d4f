using System.Collections.Concurrent;
using System.Diagnostics;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;
using SkiaSharp;

namespace Art;

/// <summary>Paints the sets of images that content/art describes, in parallel.</summary>
public sealed class Painter
{
    private const string Pictures = "content/pictures";
    private const int Quality = 86;

    private readonly Icons icons = Icons.Load();
    private readonly Lazy<Dictionary<string, CardEnvironment>> environments = new(() =>
        Data.Load<Dictionary<string, CardEnvironment>>("content/art/environments.json")
    );

    /// <summary>Paints each card's art and the cut-out of its subject.</summary>
    /// <param name="unit">Output pixels per unit: 2 for the game, less for a preview.</param>
    public void PaintCards(string[] ids, string folder = Pictures + "/cards", float unit = 2) =>
        PaintAll(
            Cards(ids),
            (id, art) =>
            {
                var picture = art.Compose(int.Parse(id), environments.Value, icons).Paint(icons, unit * 1.5f);
                Save(picture.Image(unit), $"{folder}/{id}.webp");
                if (picture.Figure is { } figure)
                    Save(picture.Image(unit, figure), $"{folder}/{id}.figure.webp");
            }
        );

    /// <summary>Paints the heroes as full cut-outs.</summary>
    public void PaintHeroes(string[] ids) =>
        PaintAll(
            Cards(ids).Where(card => card.Value.IsHero),
            (id, art) =>
            {
                Paint(art.Drawing!, id);
                Paint(art.Drawing! with { Held = [] }, id + ".bust");

                void Paint(Drawing hero, string name) =>
                    Save(hero.PaintAlone(icons, int.Parse(id) % 9973, 4.5f).Image(3), $"{Pictures}/heroes/{name}.webp");
            }
        );

    public void PaintScenes(string[] words) =>
        PaintAll(
            Data.Load<Dictionary<string, Landscape>>("content/art/scenes.json").Where(scene => IsWanted(scene.Key, words)),
            (name, scene) =>
                Save(
                    scene.Paint(icons, scene.Pixels * 1.5f, scene.Width, scene.Height).Image(scene.Pixels),
                    $"{Pictures}/scenes/{name}.webp"
                )
        );

    /// <summary>Paints the UI sprites, and writes the list that the game loads them from.</summary>
    public void PaintSprites(string[] words)
    {
        PaintAll(
            AllSprites().Where(sprite => IsWanted(sprite.Name, words)).ToDictionary(sprite => sprite.Name),
            (name, sprite) => Save(sprite.Paint(icons), $"{Pictures}/sprites/{name}.webp", sprite.Opaque ? Quality : 94)
        );
        WriteSpriteList();
    }

    /// <summary>Paints one after another, in the order of the file, because a collage may show an earlier one.</summary>
    public static void PaintCollages(string[] words)
    {
        foreach (var (name, collage) in Collages().Where(collage => IsWanted(collage.Key, words)))
            Save(collage.Paint(Pictures), $"{Pictures}/sprites/{name}.webp");
        WriteSpriteList();
    }

    /// <summary>The entries of sprites.json: the size, density and borders of every sprite that the tool paints.</summary>
    public static JObject DescribeSprites()
    {
        var collages = Collages()
            .Select(entry => new SpriteRecipe(entry.Key, entry.Value.Width, entry.Value.Height, _ => { }, entry.Value.Pixels));
        return new(
            AllSprites()
                .Concat(collages)
                .OrderBy(sprite => sprite.Name, StringComparer.Ordinal)
                .Select(sprite => new JProperty(sprite.Name, Describe(sprite)))
        );
    }

    private static void WriteSpriteList()
    {
        var lines = DescribeSprites().Properties().Select(entry => $"  \"{entry.Name}\": {entry.Value.ToString(Formatting.None)}");
        File.WriteAllText($"{Pictures}/sprites.json", "{\n" + string.Join(",\n", lines) + "\n}\n");
    }

    private static Dictionary<string, Collage> Collages() => Data.Load<Dictionary<string, Collage>>(Collage.File);

    /// <summary>Contact sheets: every card at full size and as small as the game ever shows it, and all sprites together.</summary>
    public static void ShowAll(string folder)
    {
        var cards = Data.Load(CardArt.File)
            .Properties()
            .Select(card => ($"{card.Name} {card.Value["card"]}", SKBitmap.Decode($"{Pictures}/cards/{card.Name}.webp")))
            .ToList();
        const int together = 24;
        for (var i = 0; i < cards.Count; i += together)
            Save(
                Sheet.Of(cards[i..Math.Min(cards.Count, i + together)], 8, 512, 716, named: true),
                $"{folder}/cards-{i / together + 1:00}.webp"
            );
        Save(Sheet.Of(cards, 20, 90, 126), $"{folder}/cards-small.png");
        Save(Sheet.OfHeroes(Directory.GetFiles($"{Pictures}/heroes"), $"{Pictures}/scenes/menu.webp"), $"{folder}/heroes.png");
        Save(
            Sheet.Flow(
                AllSprites()
                    .Select(sprite =>
                        (
                            sprite.Name,
                            SKBitmap.Decode($"{Pictures}/sprites/{sprite.Name}.webp"),
                            1.5f * sprite.Scale / sprite.Density,
                            sprite.Border?.Select(edge => edge * sprite.Density).ToArray()
                        )
                    ),
                2400
            ),
            $"{folder}/sprites.png"
        );
    }

    private static IEnumerable<SpriteRecipe> AllSprites() =>
        [
            .. CardSprites.All(),
            .. Backs.All(),
            .. BoardSprites.All(),
            .. KitSprites.All(),
            .. Emblems.All(),
            .. Stamps.All(),
            .. Emotes.All(),
            .. Gems.All(),
            .. Leagues.All(),
            .. Treasure.All(),
            .. Medals.All(),
            .. EffectSprites.All(),
            .. Banners.All(),
            .. Ornaments.All(),
            .. Glyphs.All(),
        ];

    private static JObject Describe(SpriteRecipe sprite)
    {
        var entry = new JObject
        {
            ["size"] = new JArray(sprite.Width * sprite.Scale, sprite.Height * sprite.Scale),
            ["pixelsPerUnit"] = sprite.Density / sprite.Scale,
        };
        if (sprite.Border is { } border)
            entry["border"] = new JArray(border.Select(edge => edge * sprite.Scale));
        return entry;
    }

    private static IEnumerable<KeyValuePair<string, CardArt>> Cards(string[] ids)
    {
        var cards = CardArt.LoadAll();
        var unknown = ids.Where(id => !cards.ContainsKey(id)).ToArray();
        if (unknown.Length > 0)
            throw new InvalidDataException($"{CardArt.File} has no entry {string.Join(", ", unknown)}");
        return cards.Where(card => ids.Length == 0 || ids.Contains(card.Key));
    }

    private static bool IsWanted(string name, string[] words) => words.Length == 0 || words.Any(name.Contains);

    private static void Save(SKBitmap picture, string file, int quality = Quality)
    {
        using (picture)
            picture.Save(file, quality);
    }

    private static void PaintAll<T>(IEnumerable<KeyValuePair<string, T>> pictures, Action<string, T> paint)
    {
        var watch = Stopwatch.StartNew();
        var count = 0;
        var mistakes = new ConcurrentQueue<string>();
        Parallel.ForEach(
            pictures,
            new ParallelOptions { MaxDegreeOfParallelism = Environment.ProcessorCount },
            picture =>
            {
                try
                {
                    paint(picture.Key, picture.Value);
                }
                catch (Exception exception) when (exception is InvalidDataException or JsonException)
                {
                    mistakes.Enqueue($"{picture.Key} cannot be painted: {exception.Message}");
                    return;
                }
                catch (Exception exception)
                {
                    throw new InvalidOperationException($"{picture.Key} cannot be painted: {exception.Message}", exception);
                }
                Interlocked.Increment(ref count);
            }
        );
        Console.WriteLine($"{count} pictures in {watch.Elapsed.TotalSeconds:0.0} s");
        if (!mistakes.IsEmpty)
            throw new InvalidDataException(string.Join('\n', mistakes));
    }
}
