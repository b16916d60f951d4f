using Newtonsoft.Json.Linq;
using Tarvel.Infrastructure;

public class CardLibraryTests : PlayerTest
{
    private CardLibraryClient Library => Ada.Half<CardLibraryClient>();

    [Fact]
    public void CraftingStopsAtTheCopyLimitAndASurplusCopyIsPaidFor()
    {
        var card = FindCard(static card => card is { IsAction: true, rarity: CardAsset.Rarity.Common });
        var prices = Ada.Get(static () => CardFragmentConverters.Instance);
        Ada.Craft(card.id).ShouldBeFalse();
        Ada.Give(Dust, 4 * prices.GetCraftingCost(card));

        Enumerable.Range(0, 4).Select(_ => Ada.Craft(card.id)).ToArray().ShouldBe([true, true, true, false]);
        Ada.DoOnServer<CardLibraryServer>(library => library.AddDigitalCopy(card.id));
        Cluster.Step(frames: 2);

        Library.GetNumCopies(card.id).ShouldBe(3u);
        Ada.Credit(Dust).ShouldBe(prices.GetCraftingCost(card) + prices.GetRecycleValue(card));
    }

    [Fact]
    public void ACardWithoutACopyLimitCannotBeCrafted()
    {
        var promo = new CardAsset
        {
            id = 7,
            frontFacingName = "Promo",
            type = CardAsset.Type.Promo,
        };
        Ada.Give(Dust, 1000);
        Server.Do(() => CardsAsset.Use(Server.World, new CardsAsset([], [promo])));

        Ada.Craft(promo.id).ShouldBeFalse();

        Cluster.Step(frames: 2);
        Ada.Credit(Dust).ShouldBe(1000);
    }

    [Fact]
    public void APrintedCardGainsExperienceAndTakesItToItsNextOwner()
    {
        var card = FindCard(static card => card.IsAction);
        var tag = Server.Get(() => TagRegistry.Open().IssueCard(card.id));
        Scan(Ada, tag);
        Library.GetTotalPhysicalCards().ShouldBe(1u);
        Ada.Half<InventoryClient>().IsUnlocked(Ada.Payout<UnlockAsset>("vip")).ShouldBeTrue();
        Library.GetCardCollectorLevel().ShouldBe(1);
        var coinsBefore = Ada.Credit(Coins);

        Ada.DoOnServer<CardLibraryServer>(library =>
        {
            library.AddPhysicalCopy(card.id, vexilTagId: 5, TagClaimMode.MULTI, xp: 0);
            library.AddCardXP([card.id, card.id, 0], xp: 310).ShouldBe(1u);
        });
        Cluster.Step(frames: 2);
        Library.GetPhysicalCardLevels(card.id).ShouldBe([new XPLevel(3, 10), new XPLevel(1, 0)]);
        Library.GetCardCollectorLevel().ShouldBe(3);
        Ada.Credit(Coins).ShouldBe(coinsBefore + 2);

        var bob = Cluster.StartPlayer(Server);
        Scan(bob, tag);
        bob.Half<CardLibraryClient>().GetPhysicalCardLevels(card.id).ShouldBe([new XPLevel(3, 10)]);
        Ada.LogOut();
        Ada.LogIn();
        Library.TryGetCard(card.id, out _).ShouldBeFalse();
        Ada.Half<NewItemTrackerClient>().HasNewItem("collections", "cards", $"{card.id}").ShouldBeFalse();
        Cluster.LogLines.ShouldAllBe(line => !line.Contains($"{tag}"));
    }

    [Fact]
    public void APlayerWhoLosesAPrintedCopyKeepsTheDigitalOnes()
    {
        var card = FindCard(static card => card.IsAction);
        Ada.DoOnServer<CardLibraryServer>(library =>
        {
            library.AddDigitalCopy(card.id);
            library.AddPhysicalCopy(card.id, vexilTagId: 5, TagClaimMode.MULTI, xp: 0);
            library.RemovePhysicalCopy(card.id, vexilTagId: 5);
        });
        Cluster.Step(frames: 2);

        Library.GetNumCopies(card.id).ShouldBe(1u);
    }

    [Fact]
    public void PrintedCardsAreKeptWhileTheRegistryCannotBeRead()
    {
        var card = FindCard(static card => card.IsAction);
        Scan(Ada, Server.Get(() => TagRegistry.Open().IssueCard(card.id)));
        var file = Path.Combine(
            Server.World.Application.PersistentFolder!,
            "databases",
            $"{DocStoreProvider.AddressOf(TagRegistry.DatabaseGroup)}.db"
        );
        Server.Do(static () => DocStoreProvider.Instance.ClearState(TagRegistry.DatabaseGroup));
        File.WriteAllText(file, new string('x', 4096));

        CrashAndLogIn();

        Library.GetTotalPhysicalCards().ShouldBe(1u);
    }

    [Fact]
    public void AFirstVersionBlockIsReadAndWrittenInTheSecond()
    {
        const string Entries = """
            [{"k":101,"v":{"cardArchetypeId":101,"numDigitalCopies":2,"wins":0,"physicalCopies":[{"vexilTagId":77,"xp":40},{"vexilTagId":78,"tagClaimMode":3,"xp":0}]}}]
            """;
        var writer = new SimpleJsonWriter();
        Server.Do(() =>
        {
            var library = new CardLibraryServer();
            library.ImportState(new SimpleJsonReader(CardLibraryServer.Upversion1To2(JArray.Parse(Entries)).ToString()));
            writer.AddObject(library.ExportState);
        });
        writer.ToJson().ShouldBe($$"""{"cardsById":{{Entries}}}""");
    }

    /// <summary>Claims a tag in the registry, and logs in again so that the library learns of it.</summary>
    private void Scan(TestGameClient player, ulong tag)
    {
        var holder = TagHolder.Of(player.ServerHalf<SessionComponent>());
        Server.Call<TagClaim>(done => Server.Services.TagRegistryService!.ClaimTag(holder, tag, done));
        player.LogOut();
        player.LogIn();
    }
}
