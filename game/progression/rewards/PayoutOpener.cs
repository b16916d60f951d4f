using Tarvel.Infrastructure;

/// <summary>Opens a player's packs and chests. It has no client half: clients call <see cref="PayoutOpenerExt.OpenPayout"/>.</summary>
public sealed class PayoutOpener : NetworkBehaviour
{
    [AutoWired]
    private readonly CardLibraryServer cardLibrary = null!;

    [AutoWired]
    private readonly InventoryServer inventory = null!;

    [AutoWired]
    private readonly MissionComponentServer? missionComponent = null;

    /// <summary>Spends one unit and grants what it holds. The reply is empty if the player has none, and follows the changes.</summary>
    [NetworkRPC]
    public void OpenPayout(CurrencyAsset? currency, Action<List<Reward>> onOpened)
    {
        var rewards = currency is not null && inventory.TrySpend(currency, 1) ? GrantContents(currency) : [];
        inventory.AfterNextSync(onOpened, rewards);
    }

    private List<Reward> GrantContents(CurrencyAsset currency)
    {
        if (currency == ProgressionConfig.Instance.debugAllCardsCurrency && !ServerSystemConfig.Instance.isProductionServer)
        {
            GrantAllCards();
            return [new Reward(currency, 1)];
        }

        List<Reward> rewards = PayoutRewardMappings.Instance.TryGetRewardTable(currency, out var table) ? [.. table.GenerateRewards()] : [];
        rewards.ForEach(Grant);
        missionComponent?.UpdateMissionProgress(currency);
        return rewards;
    }

    private void Grant(Reward reward)
    {
        switch (reward.rewardType)
        {
            case CardAsset card:
                reward.isNew = cardLibrary.CanAddDigitalCopy(card) && !cardLibrary.OwnsCard(card.id);
                if (cardLibrary.AddDigitalCopy(card) is { } overflow)
                {
                    reward.overflowRewardType = overflow.Currency;
                    reward.overflowQuantity = overflow.Amount;
                }
                break;
            case CurrencyAsset currency:
                inventory.Grant(currency, reward.quantity);
                break;
            case RarityUnlockAsset cosmetic when inventory.HasUnlocked(cosmetic):
                RefundDuplicate(reward, cosmetic);
                break;
            case RarityUnlockAsset cosmetic:
                reward.isNew = true;
                inventory.Grant(cosmetic);
                break;
        }
    }

    private void RefundDuplicate(Reward reward, RarityUnlockAsset cosmetic)
    {
        var craftingCurrency = ProgressionConfig.Instance.craftingCurrency;
        var refund = RarityUnlockCosts.Instance.GetRarityUnlockAssetCost(cosmetic)?.craftingCurrencyRefundValue ?? 0;
        if (!inventory.Grant(craftingCurrency, refund))
            return;
        reward.overflowRewardType = craftingCurrency;
        reward.overflowQuantity = refund;
    }

    private void GrantAllCards()
    {
        foreach (var card in CardsAsset.Instance.AllCards)
        {
            if (card.IsHero)
                cardLibrary.AddDigitalCopy(card);
            while ((card.IsAction || card.IsCombo) && cardLibrary.CanAddDigitalCopy(card))
                cardLibrary.AddDigitalCopy(card);
        }
    }
}
