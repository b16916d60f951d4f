using Tarvel.Infrastructure;

public class PayoutOpenerTests() : PlayerTest(PlayerProgressExt.OmitGoals)
{
    [Fact]
    public void APackIsSpentAndItsCardsAreThereWhenTheReplyArrives()
    {
        Ada.Open("booster").ShouldBeEmpty();

        Ada.Give("booster");
        var cardsAtReply = 0u;
        var rewards = Ada.Call<List<Reward>>(done =>
            Ada.Half<InventoryClient>()
                .OpenPayout(
                    Ada.Payout<CurrencyAsset>("booster"),
                    opened =>
                    {
                        cardsAtReply = Ada.Half<CardLibraryClient>().GetTotalCards();
                        done(opened);
                    }
                )
        );

        rewards.Count.ShouldBe(5);
        cardsAtReply.ShouldBe((uint)rewards.Count(static reward => reward.overflowRewardType is null));
        Ada.Credit("booster").ShouldBe(0);
        var newCards = rewards.Where(static reward => reward.isNew).Select(static reward => (CardAsset)reward.rewardType!).ToArray();
        newCards.ShouldBe(rewards.Select(static reward => (CardAsset)reward.rewardType!).Distinct());
        Ada.Half<NewItemTrackerClient>().GetNewItemsCount("collections", "cards").ShouldBe(newCards.Length);
        Cluster.Errors.ShouldBeEmpty();
    }

    [Fact]
    public void ACurrencyWithoutATableIsSpentForNothing()
    {
        Ada.Give(Coins, 2);
        Ada.Open(Coins).ShouldBeEmpty();
        Ada.Credit(Coins).ShouldBe(1);
    }

    [Fact]
    public void ADuplicateCosmeticIsRefunded()
    {
        Ada.DoOnServer<InventoryServer>(static inventory => inventory.UnlockAllUnlockables());
        Ada.Give("chest-mega");

        var rewards = Ada.Open("chest-mega");

        var duplicate = rewards.Single(static reward => reward.rewardType is RarityUnlockAsset);
        var cost = Ada.Get(() => RarityUnlockCosts.Instance.GetRarityUnlockAssetCost((RarityUnlockAsset)duplicate.rewardType!));
        duplicate.isNew.ShouldBeFalse();
        duplicate.overflowRewardType!.Name.ShouldBe(Dust);
        duplicate.overflowQuantity.ShouldBe(cost!.craftingCurrencyRefundValue);
        Ada.Credit(Dust).ShouldBe(rewards.Sum(static reward => reward.overflowQuantity));
    }
}
