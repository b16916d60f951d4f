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
        rewardIcon.Sprite = reward.GetSprite();
        rewardAmountText.Text = reward.rewardAmount.ToString(CultureInfo.InvariantCulture);
        Object.IsActive = true;
    }
}
