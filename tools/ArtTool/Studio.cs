using System.Diagnostics;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;
using SkiaSharp;

namespace Art;

/// <summary>Paints whole sets, a picture on every core, and keeps the list that the game loads them by.</summary>
public static class Studio
{
    private const string Pictures = "content/pictures", PieceList = Pictures + "/pieces.json";

    public static void PaintPieces(string[] words)
    {
        var icons = Icons.Load(IconShelf.File);
        var all = Pieces().ToList();
        var wanted = all.Where(piece => words.Length == 0 || words.Any(piece.Name.Contains)).ToList();
        PaintAll(wanted, piece => piece.Name, piece =>
        {
            using var image = piece.Paint(icons);
            image.Save($"{Pictures}/pieces/{piece.Name}.webp", piece.Opaque ? 86 : 94);
        });
        var list = all.OrderBy(piece => piece.Name, StringComparer.Ordinal).Select(piece =>
        {
            var entry = new JObject { ["size"] = new JArray(piece.Width * piece.Scale, piece.Height * piece.Scale), ["pixelsPerUnit"] = piece.Density / piece.Scale };
            if (piece.Border is { } border) entry["border"] = new JArray(border.Select(edge => edge * piece.Scale));
            return $"  \"{piece.Name}\": {entry.ToString(Formatting.None)}";
        });
        File.WriteAllText(PieceList, "{\n" + string.Join(",\n", list) + "\n}\n");
    }

    /// <param name="unit">Pixels that are kept for each unit: 2, or less for a quick look.</param>
    public static void PaintCards(string[] ids, string folder, float unit)
    {
        var icons = Icons.Load(IconShelf.File);
        var environments = ((JToken)Data.Load("content/art/environments.json")).As<Dictionary<string, Surroundings>>();
        var cards = Data.Load("content/art/cards.json").Properties().Where(card => ids.Length == 0 || ids.Contains(card.Name)).ToList();
        PaintAll(cards, card => $"Card {card.Name}", card =>
        {
            var picture = card.Value.As<CardArt>().Compose(int.Parse(card.Name), environments, icons).Paint(icons, unit * 1.5f);
            using var image = picture.Image(unit);
            image.Save($"{folder}/{card.Name}.webp", 86);
            if (picture.Figure is not { } figure) return;
            using var cut = picture.Image(unit, figure);
            cut.Save($"{folder}/{card.Name}.figure.webp", 82);
        });
    }

    /// <summary>All pieces on one picture, at half as large again as the layout shows them.</summary>
    public static void ShowPieces(string file, string[] words)
    {
        var pieces = Pieces().Where(piece => words.Length == 0 || words.Any(piece.Name.Contains)).Select(piece => (piece.Name,
            SKBitmap.Decode($"{Pictures}/pieces/{piece.Name}.webp"), 1.5f * piece.Scale / piece.Density, piece.Border?.Select(edge => edge * piece.Density).ToArray()));
        using var sheet = Sheet.Flow(pieces, 2400);
        sheet.Save(file);
    }

    private static IEnumerable<Piece> Pieces() => [.. CardPieces.All(), .. Backs.All(), .. BoardPieces.All(), .. KitPieces.All(), .. Emblems.All()];

    private static void PaintAll<T>(IReadOnlyList<T> pictures, Func<T, string> name, Action<T> paint)
    {
        var watch = Stopwatch.StartNew();
        Parallel.ForEach(pictures, new ParallelOptions { MaxDegreeOfParallelism = Environment.ProcessorCount }, picture =>
        {
            try { paint(picture); }
            catch (Exception fault) { throw new InvalidOperationException($"{name(picture)} cannot be painted: {fault.Message}", fault); }
        });
        Console.WriteLine($"{pictures.Count} pictures in {watch.Elapsed.TotalSeconds:0.0} s");
    }
}
