/// <summary>The hints that the loading covers show.</summary>
public sealed class TipsAsset : Asset
{
    public static TipsAsset Instance =>
        World.Current.Resources.Get<TipsAsset>() ?? throw new InvalidDataException("There is no TipsAsset.json");

    public Tip[] Tips { get; init; } = [];

    /// <summary>Returns null if no tip passes the filter.</summary>
    public Tip? GetRandomTip(Func<Tip, bool> filter)
    {
        var candidates = Tips.Where(filter).ToList();
        return candidates.Count == 0 ? null : candidates[World.Current.Random.Next(candidates.Count)];
    }
}
