using SkiaSharp;

namespace VisionTool;

public static class TargetSetBuilder
{
    private const string Owner = "Duskmire";
    private const int MaxThreads = 3;

    /// <summary>One set for each <see cref="PrintableCard.SetName"/>. The same faces always give the same bytes.</summary>
    public static List<PreloadedTargetSet> Build(IEnumerable<PrintableCard> cards, IReadOnlyDictionary<string, SKImage> faces)
    {
        var markData = PrintedCard.CreateMarkData();
        var sets = new List<PreloadedTargetSet>();
        foreach (var set in cards.GroupBy(static card => card.SetName))
        {
            var targets = set.AsParallel()
                .AsOrdered()
                .WithDegreeOfParallelism(MaxThreads)
                .Select(card =>
                    PrintedCard.CreateTarget(card.TargetName, faces[card.TargetName], markData, card.Card is null ? TributeFace.Art : null)
                )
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
        var sets = Build(cards, FaceRenderer.Render(cards));

        var folder = Directory.CreateDirectory(Path.Combine(content, "bundles", CardTargetSets.BundleName));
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
}
