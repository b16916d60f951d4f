using System.Globalization;
using static Engine.UI.Rects;

/// <summary>One reward of a mission: its icon and its amount.</summary>
public sealed class UIMissionSlotReward : Component
{
    public const float Width = 112;

    private readonly Image rewardIcon = new() { KeepsAspect = true, ReceivesPointer = false };

    public Label rewardAmountText { get; } = new();

    public MissionReward reward { get; private set; } = new();

    public SceneObject Build()
    {
        var amount = Kit.Title(rewardAmountText, Fill(56, 0, -8, 4), 34, alignment: TextAlignment.MiddleLeft);
        rewardAmountText.Wraps = false;
        return new("Reward")
        {
            Rect = Center(Width, 62),
            Components = [this],
            Children = [new("Icon") { Rect = Left(50), Components = [rewardIcon] }, amount],
        };
    }

    public void Refresh(MissionReward reward)
    {
        this.reward = reward;
        var sprites = World.Current.Get<UISprites>();
        rewardIcon.Sprite = reward.rewardType switch
        {
            RarityUnlockAsset cosmetic => cosmetic.GetSprite(),
            { icon.Length: > 0 } payout => sprites[payout.icon],
            _ => sprites["loot"],
        };
        rewardAmountText.Text = reward.rewardAmount.ToString(CultureInfo.InvariantCulture);
        Object.IsActive = true;
    }
}
