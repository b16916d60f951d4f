/// <summary>The hints that the loading covers show.</summary>
public sealed class TipsAsset : Asset
{
    public static TipsAsset Instance => World.Current.Resources.GetRequired<TipsAsset>();

    public Tip[] Tips { get; init; } = [];

    /// <summary>Returns null if no tip passes the filter.</summary>
    public Tip? GetRandomTip(Func<Tip, bool> filter)
    {
        var candidates = Tips.Where(filter).ToList();
        return candidates.Count == 0 ? null : candidates[World.Current.Random.Next(candidates.Count)];
    }
}
