/// <summary>Turns all rewards that are still face down, the rarest last.</summary>
public sealed class OpenAllRewardsButton : Component
{
    public Button button { get; } = new();

    /// <summary>Seconds after the press at which a reward starts to turn.</summary>
    public static float RarityOpenDelay(CardAsset.Rarity rarity) =>
        rarity switch
        {
            CardAsset.Rarity.Rare => 0.075f,
            CardAsset.Rarity.Mythic => 0.15f,
            _ => 0,
        };

    public void ShowAllRewards(List<RewardStack> stacks)
    {
        foreach (var stack in stacks.Where(static stack => !stack.claimed))
        {
            stack.rewardButton.IsInteractable = false;
            Run(ShowReward(stack, RarityOpenDelay(stack.rewardRarity)));
        }
    }

    private static IEnumerator<Wait?> ShowReward(RewardStack stack, float delay)
    {
        if (delay > 0)
            yield return Wait.Seconds(delay);
        stack.ShowReward();
    }
}
