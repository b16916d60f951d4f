using SkiaSharp;

namespace VisionTool;

public static class TargetSetBuilder
{
    private const string Owner = "Duskmire";
    private const int MaxThreads = 3;

    /// <summary>
    /// Average difference of the grey values (0 to 255) of two pictures of one face. Graphics drivers differ by 0.1, and another
    /// text by more than 1.
    /// </summary>
    private const double MaxShadeDifference = 0.3;

    /// <summary>One set for each <see cref="PrintableCard.SetName"/>. The same faces always give the same bytes.</summary>
    /// <param name="earlier">
    /// Targets of the same cards, by name. They are kept where the face still looks the same, because another graphics driver
    /// shades it slightly differently, and so gives other bytes.
    /// </param>
    public static List<PreloadedTargetSet> Build(
        IEnumerable<PrintableCard> cards,
        IReadOnlyDictionary<string, SKImage> faces,
        IReadOnlyDictionary<string, Target2d>? earlier = null
    )
    {
        var markData = PrintedCard.CreateMarkData();
        var sets = new List<PreloadedTargetSet>();
        foreach (var set in cards.GroupBy(static card => card.SetName))
        {
            var targets = set.AsParallel()
                .AsOrdered()
                .WithDegreeOfParallelism(MaxThreads)
                .Select(card =>
                {
                    var art = card.Card is null ? TributeFace.Art : (Rect?)null;
                    var target = PrintedCard.CreateTarget(card.TargetName, faces[card.TargetName], markData, art);
                    if (earlier?.GetValueOrDefault(card.TargetName) is not { } old || !LooksLike(target, old))
                        return target;
                    old.MarkReaderTargetData = markData;
                    return old;
                })
                .ToList();
            sets.Add(new PreloadedTargetSet(set.Key, Target2dSetWriter.Write(set.Key, Owner, DateTimeOffset.UnixEpoch, targets)));
        }
        return sets;
    }

    /// <summary>Replaces the game's target sets, and the list of what they were built from.</summary>
    public static int Run()
    {
        var content = Application.FindContent();
        var cards = PrintableCard.ListAll(content);
        var folder = Directory.CreateDirectory(Path.Combine(content, "bundles", CardTargetSets.BundleName));
        var sets = Build(cards, FaceRenderer.Render(cards), ReadUpToDate(content, folder, cards));

        foreach (var old in folder.GetFiles("*" + Target2dSet.FileExtension))
            old.Delete();
        foreach (var (name, bytes) in sets)
        {
            File.WriteAllBytes(Path.Combine(folder.FullName, name + Target2dSet.FileExtension), bytes!);
            Console.WriteLine($"{name}: {cards.Count(card => card.SetName == name)} targets, {bytes!.Length / 1024} KiB");
        }
        CardTargetSets.Save(content, cards);
        return 0;
    }

    /// <summary>Reads the targets whose cards have kept their picture and text.</summary>
    private static Dictionary<string, Target2d> ReadUpToDate(string content, DirectoryInfo folder, IEnumerable<PrintableCard> cards)
    {
        var targets = new Dictionary<string, Target2d>();
        foreach (var file in folder.GetFiles("*" + Target2dSet.FileExtension))
            new Target2dSet(target => targets[target.Name] = target, static _ => { }, static _ => { }).LoadFromVexilVConfig(
                file.OpenRead()
            );
        var built = new Resources(content).Get<CardTargetSets>();
        foreach (var card in cards)
            if (built?.IsUpToDate(card) != true)
                targets.Remove(card.TargetName);
        return targets;
    }

    private static bool LooksLike(Target2d target, Target2d other)
    {
        using var picture = SKBitmap.Decode(target.LowResImageData);
        using var otherPicture = SKBitmap.Decode(other.LowResImageData);
        return picture.Info == otherPicture?.Info
            && picture.Bytes.Zip(otherPicture.Bytes, static (one, two) => Math.Abs(one - two)).Average() < MaxShadeDifference;
    }
}
