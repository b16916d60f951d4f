/// <summary>
/// The referral tiers as the screens describe them. <see cref="TributeConfig"/> defines what is paid; a test compares the two.
/// </summary>
public static class ReferralRewards
{
    public static readonly Tier Recruiter = new("Recruiter", GrantedBit: 1, RequiredPoints: 2, BoosterPacks: 5, Extra: null);
    public static readonly Tier Ambassador = new("Ambassador", GrantedBit: 2, RequiredPoints: 10, BoosterPacks: 10, "Exclusive Cardback");
    public static readonly Tier Legend = new("Legend", GrantedBit: 4, RequiredPoints: 30, BoosterPacks: 20, "Exclusive Playmat");

    public static IReadOnlyList<Tier> All => [Recruiter, Ambassador, Legend];

    /// <param name="Extra">What it pays besides boosters and an avatar, or null.</param>
    public sealed record Tier(string Name, int GrantedBit, int RequiredPoints, int BoosterPacks, string? Extra)
    {
        public string RewardLines => $"{BoosterPacks} Booster Packs\n{(Extra is null ? "" : $"{Extra}\n")}Exclusive Avatar";

        public string RewardSentence => $"{BoosterPacks} Booster Packs{(Extra is null ? "" : $", {Extra}")} & Exclusive Avatar";
    }
}
