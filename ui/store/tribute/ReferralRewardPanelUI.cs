using static Engine.UI.Rects;
using static ScreenParts;

/// <summary>One referral tier: what it pays, and whether it has been paid.</summary>
public sealed class ReferralRewardPanelUI(ReferralRewards.Tier tier)
{
    private const float Width = 290;

    private SceneObject whenLocked = null!;
    private SceneObject whenUnlocked = null!;

    public ReferralRewards.Tier Tier => tier;

    /// <param name="metal">Of the wreath: "bronze", "silver" or "gold".</param>
    public SceneObject Build(string metal)
    {
        var mirroredWreath = Kit.Icon($"wreath-progression-{metal}", Center(108, 180, x: 54));
        mirroredWreath.Placement.LocalScale = new(-1, 1, 1);
        var referralPointsText = new Label($"{tier.RequiredPoints}");
        var medal = new SceneObject("Medal")
        {
            Rect = FromTopLeft(0, 82, Width, 190),
            Children =
            [
                Kit.Glow(Center(300, 260), Color32.Parse("#8C6CF0A0")),
                Kit.Icon($"wreath-progression-{metal}", Center(108, 180, x: -54)),
                mirroredWreath,
                Kit.Gilt(referralPointsText, Center(100, 76, y: 18), 64),
                Caption(new Label("FRIENDS"), Center(100, 20, y: -26), 14),
            ],
        };
        whenLocked = Lock(At(0.5f, 0, 52, 52, y: 28));
        whenUnlocked = Kit.Tag(new Label("Unlocked"), At(0.5f, 0, 180, 42, y: 32), "tag-green");
        return Kit.Plate(
            "panel",
            Left(Width),
            Kit.Gilt(new Label(tier.Name.ToUpperInvariant()), FromTopLeft(16, 24, Width - 32, 48), 32),
            medal,
            Kit.Rule(FromTopLeft(24, 288, Width - 48, 1)),
            Kit.Text(tier.RewardLines, FromTopLeft(16, 302, Width - 32, 110), 22),
            whenLocked,
            whenUnlocked
        );
    }

    /// <param name="grantedBit">The tier's bit of the player's granted bits: 0 until it is paid.</param>
    public void SetState(int grantedBit)
    {
        whenLocked.IsActive = grantedBit == 0;
        whenUnlocked.IsActive = grantedBit != 0;
    }
}
