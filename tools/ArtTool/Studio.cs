/*
 * Turns the art data in content/art into picture files, the list of sprites and contact sheets. A
 * Paint method loads its data, keeps the entries asked for (an empty array asks for all) and gives
 * them to PaintAll, which paints them in parallel; collages run in a plain loop. Save then encodes
 * each bitmap and disposes of it. PaintPieces and PaintCollages end by rewriting pieces.json for
 * the whole set, not just for what they painted. ShowAll paints no art and decodes the finished
 * files, so the painting must come first.
 */
using System.Diagnostics;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;
using SkiaSharp;

namespace Art;

/// <summary>Paints whole sets, a picture on every core, from what lies in content/art.</summary>
public sealed class Studio
{
    /// <summary>
    /// A relative path, so the tool must be started from the directory that holds content.
    /// </summary>
    private const string Pictures = "content/pictures";
    private const int Quality = 86;

    /// <summary>
    /// One instance serves all the painting threads at once, so painting must not change it.
    /// </summary>
    private readonly Icons icons = Icons.Load();
    /// <summary>
    /// Read at the first card that is composed, so the other commands do not need the file. The
    /// threads that ask first wait for a single load, which is how Lazy behaves by default.
    /// </summary>
    private readonly Lazy<Dictionary<string, Surroundings>> environments = new(() =>
        Data.Load("content/art/environments.json").As<Dictionary<string, Surroundings>>()
    );

    /// <summary>Each card's art, and the figure alone.</summary>
    /// <param name="unit">Pixels that are kept for each unit: 2 in the game, less for a quick look.</param>
    public void PaintCards(string[] ids, string folder = Pictures + "/cards", float unit = 2) =>
        PaintAll(
            Cards(ids),
            (id, art) =>
            {
                // The id must be a whole number, because Compose derives the seed from it when the
                // art names none. Painting is 1.5 times as dense as the saved image: a unit of 2
                // is painted at 3 pixels per unit and saved at 2.
                var picture = art.Compose(int.Parse(id), environments.Value, icons).Paint(icons, unit * 1.5f);
                Save(picture.Image(unit), $"{folder}/{id}.webp");
                // A card without a figure gets no second file, and one left by an earlier run is
                // not deleted.
                if (picture.Figure is { } figure)
                    Save(picture.Image(unit, figure), $"{folder}/{id}.figure.webp");
            }
        );

    /// <summary>Paints the heroes as full cut-outs.</summary>
    public void PaintHeroes(string[] ids) =>
        PaintAll(
            Cards(ids).Where(card => card.Value.IsHero),
            (id, art) => Save(art.Drawing!.PaintAlone(icons, int.Parse(id) % 9973, 4.5f).Image(3), $"{Pictures}/heroes/{id}.webp")
        );

    /// <summary>
    /// Each scene brings its own size and density, and is also painted at 1.5 times the density at
    /// which it is saved.
    /// </summary>
    public void PaintScenes(string[] words) =>
        PaintAll(
            Data.Load("content/art/scenes.json").As<Dictionary<string, Landscape>>().Where(scene => IsWanted(scene.Key, words)),
            (name, scene) =>
                Save(
                    scene.Paint(icons, scene.Pixels * 1.5f, scene.Width, scene.Height).Image(scene.Pixels),
                    $"{Pictures}/scenes/{name}.webp"
                )
        );

    /// <summary>Also writes the list that the game loads the pieces by.</summary>
    public void PaintPieces(string[] words)
    {
        // ToDictionary throws on a repeated name before any painting starts, so two chosen pieces
        // cannot write to the same file. Pieces that are not opaque are saved at the higher
        // quality of 94.
        PaintAll(
            Pieces().Where(piece => IsWanted(piece.Name, words)).ToDictionary(piece => piece.Name),
            (name, piece) => Save(piece.Paint(icons), $"{Pictures}/pieces/{name}.webp", piece.Opaque ? Quality : 94)
        );
        // Reached only when every chosen piece was painted, since a failure leaves the method
        // first and keeps the old list.
        WriteSpriteList();
    }

    /// <summary>Paints one after another, in the order of the file, because a collage may show an earlier one.</summary>
    public static void PaintCollages(string[] words)
    {
        // Save finishes each file before the next collage starts, so a later one can read it. This
        // loop must not move to PaintAll.
        foreach (var (name, collage) in Collages().Where(collage => IsWanted(collage.Key, words)))
            Save(collage.Paint(Pictures), $"{Pictures}/pieces/{name}.webp");
        WriteSpriteList();
    }

    /// <summary>The entries of pieces.json: the size, density and borders of every sprite that the tool paints.</summary>
    public static JObject DescribeSprites()
    {
        // The empty painter is enough here, because these pieces are only described.
        var collages = Collages()
            .Select(entry => new Piece(entry.Key, entry.Value.Width, entry.Value.Height, _ => { }, entry.Value.Pixels));
        // Ordinal order keeps the list the same under every culture. JObject refuses a second
        // property of the same name, so a collage that shares its name with a piece fails here.
        return new(
            Pieces()
                .Concat(collages)
                .OrderBy(piece => piece.Name, StringComparer.Ordinal)
                .Select(piece => new JProperty(piece.Name, Describe(piece)))
        );
    }

    private static void WriteSpriteList()
    {
        // Puts each sprite on a line of its own, so a changed sprite changes one line. Names are
        // inserted as they stand and must not need JSON escapes.
        var lines = DescribeSprites().Properties().Select(entry => $"  \"{entry.Name}\": {entry.Value.ToString(Formatting.None)}");
        File.WriteAllText($"{Pictures}/pieces.json", "{\n" + string.Join(",\n", lines) + "\n}\n");
    }

    private static Dictionary<string, Collage> Collages() => Data.Load(Collage.File).As<Dictionary<string, Collage>>();

    /// <summary>Contact sheets: every card at full size and as small as the game ever shows it, and all pieces together.</summary>
    public static void ShowAll(string folder)
    {
        var cards = Data.Load(CardArt.File)
            .Properties()
            .Select(card => ($"{card.Name} {card.Value["card"]}", SKBitmap.Decode($"{Pictures}/cards/{card.Name}.webp")))
            .ToList();
        // With 50 cards the loop writes cards-01 and cards-02 with 24 cards each and cards-03 with
        // the last 2.
        const int together = 24;
        for (var i = 0; i < cards.Count; i += together)
            Save(
                Sheet.Of(cards[i..Math.Min(cards.Count, i + together)], 8, 512, 716, named: true),
                $"{folder}/cards-{i / together + 1:00}.webp"
            );
        // Uses the same decoded bitmaps as the large sheets, so they must not be disposed of in
        // the loop above.
        Save(Sheet.Of(cards, 20, 90, 126), $"{folder}/cards-small.png");
        Save(Sheet.OfHeroes(Directory.GetFiles($"{Pictures}/heroes"), $"{Pictures}/scenes/menu.webp"), $"{folder}/heroes.png");
        // The third value is 1.5 divided by the pixelsPerUnit of Describe, which brings pieces of
        // different densities to one scale. Borders are multiplied by the density to turn them
        // into pixels of the decoded image.
        Save(
            Sheet.Flow(
                Pieces()
                    .Select(piece =>
                        (
                            piece.Name,
                            SKBitmap.Decode($"{Pictures}/pieces/{piece.Name}.webp"),
                            1.5f * piece.Scale / piece.Density,
                            piece.Border?.Select(edge => edge * piece.Density).ToArray()
                        )
                    ),
                2400
            ),
            $"{folder}/pieces.png"
        );
    }

    /// <summary>
    /// Builds the pieces anew on each call. A new family of pieces must be added here to be
    /// painted, listed and shown.
    /// </summary>
    private static IEnumerable<Piece> Pieces() =>
        [
            .. CardPieces.All(),
            .. Backs.All(),
            .. BoardPieces.All(),
            .. KitPieces.All(),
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

    private static JObject Describe(Piece piece)
    {
        // Scale enlarges the size and lowers the density by the same factor, so the pixel count
        // stays. A width of 100 with density 4 and scale 2 gives a size of 200 at 2 pixels per
        // unit: 400 pixels either way.
        var entry = new JObject
        {
            ["size"] = new JArray(piece.Width * piece.Scale, piece.Height * piece.Scale),
            ["pixelsPerUnit"] = piece.Density / piece.Scale,
        };
        if (piece.Border is { } border)
            entry["border"] = new JArray(border.Select(edge => edge * piece.Scale));
        return entry;
    }

    /// <summary>
    /// An id without art is passed over silently.
    /// </summary>
    private static IEnumerable<KeyValuePair<string, CardArt>> Cards(string[] ids) =>
        CardArt.LoadAll().Where(card => ids.Length == 0 || ids.Contains(card.Key));

    /// <summary>
    /// Matches any part of the name and respects case: "gem" also selects "stratagem".
    /// </summary>
    private static bool IsWanted(string name, string[] words) => words.Length == 0 || words.Any(name.Contains);

    /// <summary>
    /// Takes ownership of the bitmap and disposes of it even when saving fails, so callers must not
    /// use it afterwards.
    /// </summary>
    private static void Save(SKBitmap picture, string file, int quality = Quality)
    {
        using (picture)
            picture.Save(file, quality);
    }

    private static void PaintAll<T>(IEnumerable<KeyValuePair<string, T>> pictures, Action<string, T> paint)
    {
        var watch = Stopwatch.StartNew();
        var count = 0;
        Parallel.ForEach(
            pictures,
            new ParallelOptions { MaxDegreeOfParallelism = Environment.ProcessorCount },
            picture =>
            {
                // Adds the picture's name, which the original exception may lack. Parallel.ForEach
                // then starts no further pictures, lets the running ones end and throws an
                // AggregateException, so files that are already saved remain.
                try
                {
                    paint(picture.Key, picture.Value);
                }
                catch (Exception exception)
                {
                    throw new InvalidOperationException($"{picture.Key} cannot be painted: {exception.Message}", exception);
                }
                // Several threads count at once, and a plain increment could lose some.
                Interlocked.Increment(ref count);
            }
        );
        Console.WriteLine($"{count} pictures in {watch.Elapsed.TotalSeconds:0.0} s");
    }
}
