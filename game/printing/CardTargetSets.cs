using Newtonsoft.Json;

/// <summary>Lists the target sets by which the camera knows printed cards, and what they were built from. tools/vision writes it.</summary>
public sealed class CardTargetSets : Asset
{
    public const string BundleName = "target-sets";

    /// <summary>For each set, the <see cref="PrintableCard.ComputeFingerprint"/> of each target when it was built.</summary>
    public Dictionary<string, Dictionary<string, string>> sets { get; init; } = [];

    /// <summary>The files to ask the asset file system for.</summary>
    public IEnumerable<VexilFSAssetReference> References =>
        sets.Keys.Select(static name => new VexilFSAssetReference(BundleName, name + ".vexilvdb"));

    public static void Save(string contentFolder, IEnumerable<PrintableCard> cards)
    {
        var sets = cards
            .GroupBy(static card => card.SetName)
            .ToDictionary(
                static set => set.Key,
                static set => set.ToDictionary(card => card.TargetName, card => card.ComputeFingerprint())
            );
        var path = Path.Combine(contentFolder, "bundles", nameof(CardTargetSets) + ".json");
        AtomicFile.Write(path, JsonConvert.SerializeObject(new { sets }, Formatting.Indented) + "\n");
    }

    /// <summary>Returns whether the card's target was built from its present picture, text and numbers.</summary>
    public bool IsUpToDate(PrintableCard card) => FingerprintOf(card) == card.ComputeFingerprint();

    /// <summary>One line for each card that the sets lack, or whose face has changed since they were built.</summary>
    public static IEnumerable<string> Check(string contentFolder)
    {
        var built = new Resources(contentFolder).Get<CardTargetSets>() ?? new CardTargetSets();
        foreach (var card in PrintableCard.ListAll(contentFolder))
        {
            if (built.IsUpToDate(card))
                continue;
            var reason = built.FingerprintOf(card) is null ? "is in no target set" : "has changed since its target set was built";
            yield return $"{card.SetName}: {card} {reason}: run tools/vision targets";
        }
    }

    private string? FingerprintOf(PrintableCard card) => sets.GetValueOrDefault(card.SetName)?.GetValueOrDefault(card.TargetName);
}
