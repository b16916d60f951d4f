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
        visitor.TakePicture("inventory");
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
        visitor.Wait(1.5);
        visitor.TakePicture("closed");

        shell.Press("Open");
        Film("a", 0.17, 6);
        visitor.Wait(1);
        visitor.TakePicture("face down");
        foreach (var stack in opening.Stacks.Take(4))
            shell.Press(stack.Object);
        Film("b", 0.25, 3);
        visitor.Wait(1.5);
        shell.Press(opening.Stacks[^1].Object);
        Film("c", 0.2, 6);
        visitor.Wait(0.35);
        visitor.TakePicture("mythic");
        visitor.Wait(2);
        visitor.TakePicture("revealed");
        shell.Press(opening.Stacks[0].Object);
        visitor.Wait(0.5);
        visitor.TakePicture("lifted");
        shell.Press("Close");
        shell.Press("Mega Chest");
        visitor.Wait(1);
        visitor.TakePicture("chest");
        shell.Press("Open");
        shell.Press("Open all");
        visitor.Wait(4);
        visitor.TakePicture("chest open");
        shell.Press("Close");

        void Film(string name, double step, int frames)
        {
            for (var i = 0; i < frames; i++)
            {
                visitor.Wait(step);
                visitor.TakePicture($"film {name}{i}");
            }
        }
    }

    private static CardAsset Card(CardAsset.Rarity rarity) =>
        CardsAsset.Instance.AllCards.Last(card => card.rarity == rarity && card.IsAction && !card.IsItem && card.id < 6000);
}
