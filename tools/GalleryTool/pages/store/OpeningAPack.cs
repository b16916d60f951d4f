using Tarvel.Infrastructure;

namespace Gallery;

/// <summary>The inventory, and a pack with a reward of every rarity.</summary>
internal sealed class OpeningAPack : ClientPage
{
    public override void Open(TestShell shell)
    {
        shell.StartAtMainMenu(static player =>
        {
            player.Give("basiccurrency", 12450);
            player.Give("booster-storm", 3);
            player.Give("booster", 12);
            player.Give("chest-mega");
        });
        shell.Open<ClientInventoryUI>();
    }

    public override void Visit(TestShell shell, Visitor visitor)
    {
        var opening = shell.UI.GetSequence<ClientOpenPayoutUI>()!;
        opening.debugPayout = PayoutCatalog.Instance["booster-storm"];
        opening.debugRewards =
        [
            new(Card(CardAsset.Rarity.Mythic), 1) { isNew = true },
            new(Card(CardAsset.Rarity.Rare), 1),
            new(PayoutCatalog.Instance["premiumcurrency"], 20),
            new(Card(CardAsset.Rarity.Uncommon), 1) { isNew = true },
            new(Card(CardAsset.Rarity.Common), 1) { overflowRewardType = PayoutCatalog.Instance["craftingcurrency"], overflowQuantity = 5 },
        ];
        opening.DebugShow();
        shell.Press("Open");
        shell.Press("Open all");

        // Long enough for the last spark to fade: sparks are random.
        visitor.Wait(5);
        visitor.TakePicture();
    }

    private static CardAsset Card(CardAsset.Rarity rarity) =>
        CardsAsset.Instance.AllCards.Last(card => card.rarity == rarity && card.IsAction && !card.IsItem && card.id < 6000);
}
