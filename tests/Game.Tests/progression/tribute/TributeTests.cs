using Newtonsoft.Json.Linq;
using Tarvel.Infrastructure;

public sealed class TributeTests : PlayerTest
{
    private const string Sku = "tribute-storm";

    private readonly List<string> notices = [];

    public TributeTests() => Listen();

    private TributeClient Tribute => Ada.Half<TributeClient>();

    [Theory]
    [InlineData(0, 0, 0, 0, 0)]
    [InlineData(3, 0, 1, 0, 205)]
    [InlineData(2, 3, 1, 2, 267)]
    [InlineData(1_048_574, 0, 0, 0, 1999)]
    [InlineData(16_777_214, 0, 0, 0, 2400)] // 2399.99999 in double precision
    public void PointsGrowWithTheLogarithmOfTheScans(int myScans, int otherScans, int myCards, int otherCards, int points) =>
        TributeServer.CalculatePoints(myScans, otherScans, myCards, otherCards).ShouldBe(points);

    [Fact]
    public void ANewPlayersRewardsWaitUntilTheClientIsReady()
    {
        var ownAccount = Ada.ServerHalf<SessionComponent>().parentId.entryId;
        TagRecord[] claimed =
        [
            new() { sku = Sku, scanCount = 3 },
            new() { sku = "unlisted", scanCount = 50 },
            new() { cardId = 1, scanCount = 9 },
        ];
        TagRecord[] scanned =
        [
            new()
            {
                sku = Sku,
                scanCount = 3,
                ownerAccountId = ownAccount,
            },
        ];
        Do(server => server.Recalculate(claimed, scanned));
        notices.ShouldBeEmpty();

        Ada.Do<TributeClient>(static client => client.SetSafeToGiveRewards());
        Cluster.Step(frames: 5);

        notices.ShouldBe(["first at 205", "0 BoosterPack", "0 LootChest"]);
        (Tribute.LastBoosterTarget, Tribute.NextBoosterTarget, Tribute.WillGiveBoosterPackNext).ShouldBe((200, 300, true));
        Ada.Credit("chest").ShouldBe(1);
    }

    [Fact]
    public void PacksEndAt1900PointsAndNothingIsPaidTwice()
    {
        Do(static server => server.OnTributeNewlyClaimed(cardId: 7, scanCount: 2_500_000));
        Tribute.TributePoints.ShouldBe(2130);
        notices.TakeLast(4).ShouldBe(["0 LootChest", "0 BoosterPack", "0 LootChest", "0 LootChest"]);

        // The registry does not know this card, so the login counts no cards.
        Relog();
        Do(static server => server.OnTributeNewlyScanned(scanCount: 3));

        notices.ShouldBeEmpty();
        Tribute.TributePoints.ShouldBe(2130);
    }

    [Fact]
    public void EachReferredAccountCountsOnceAndEachRewardIsPaidOnce()
    {
        var userId = Ada.ProfileId.entryId!;
        foreach (var account in Enumerable.Range(0, 30).Append(0))
        {
            var body = new JObject { ["referredAccountId"] = $"account{account}" };
            Server.Call<bool>(done => Server.Services.AccountManagementService!.SendEvent(userId, "cardScanReferral", body, done.Invoke));
        }
        Relog();
        Tribute.ReferralPoints.ShouldBe(30);
        Ada.Credit("booster").ShouldBe(0);

        Ada.Do<TributeClient>(static client => client.SetSafeToGiveRewards());
        Cluster.Step(frames: 5);
        notices.ShouldBe(["1 BoosterPack", "2 BoosterPack", "4 BoosterPack"]);
        var packs = Ada.Credit("booster");
        Relog();

        (Tribute.ReferralPoints, Tribute.ReferralRewardGrantedBits, Ada.Credit("booster")).ShouldBe((30, 7, packs));
        Cluster.Errors.ShouldBeEmpty();
    }

    [Fact]
    public void AnOldProfileCountsReachedReferralRewardsAsPaid()
    {
        var upgraded = Server.Get(static () => TributeServer.Upversion1To2(new JObject { ["referralPoints"] = 12 }));

        ((int)upgraded["referralRewardGrantedBits"]!).ShouldBe(3);
    }

    private void Do(Action<TributeServer> action)
    {
        Ada.DoOnServer(action);
        Cluster.Step(frames: 3);
    }

    private void Relog()
    {
        Ada.LogOut();
        Ada.LogIn();
        Listen();
        Cluster.Step(frames: 3);
    }

    private void Listen()
    {
        notices.Clear();
        Tribute.onFirstBoosterCardScanned += () => notices.Add($"first at {Tribute.TributePoints}");
        Tribute.onNotifyBoosterRewards += (bit, rewards) => notices.Add($"{bit} {rewards[0].rewardType!.GetType().Name}");
    }
}
