using System.Globalization;
using System.Numerics;
using static Engine.UI.Rects;

/// <summary>One reward of a mission: its icon and its amount.</summary>
public sealed class UIMissionSlotReward : Component
{
    private const float AmountLeft = 56;
    private const float Height = 62;
    private const float Gap = 18;
    private const float MaxRowWidth = 232;

    private readonly Image rewardIcon = new() { KeepsAspect = true, ReceivesPointer = false };

    public Label rewardAmountText { get; } = new();

    public MissionReward reward { get; private set; } = new();

    private float Width => AmountLeft + rewardAmountText.PreferredWidth;

    /// <summary>Centres a row of rewards on their parent. A row that is wider than a mission's frame shrinks.</summary>
    public static void Arrange(List<UIMissionSlotReward> row)
    {
        var width = row.Sum(static reward => reward.Width) + Gap * (row.Count - 1);
        var scale = Math.Min(1, MaxRowWidth / width);
        var left = -width / 2;
        foreach (var reward in row)
        {
            reward.Rect.Size = new Vector2(reward.Width, Height);
            reward.Rect.AnchoredPosition = new Vector2((left + reward.Width / 2) * scale, 0);
            reward.Placement.LocalScale = new Vector3(scale);
            left += reward.Width + Gap;
        }
    }

    public SceneObject Build()
    {
        var amount = Kit.Title(rewardAmountText, Fill(AmountLeft, 0, 0, 4), 34, alignment: TextAlignment.MiddleLeft);
        rewardAmountText.Wraps = false;
        return new("Reward")
        {
            Rect = Center(AmountLeft, Height),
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
