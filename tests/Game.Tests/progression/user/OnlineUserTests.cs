using Tarvel.Infrastructure;
using static UnlockRarityUnlockAssetReply;

public class OnlineUserTests : PlayerTest
{
    [Fact]
    public void ACosmeticCanBeChosenOnceItIsCrafted()
    {
        var tiger = Ada.Payout<AvatarIcon>("avatar-tiger");
        Ada.Do(() => Ada.User.Avatar = tiger);
        Unlock("avatar-tiger").ShouldBe(INSUFFICIENT_CURRENCY);
        Ada.User.Avatar.defaultAvatar.ShouldBeTrue();

        Ada.Give(Dust, Ada.Get(() => RarityUnlockCosts.Instance.GetRarityUnlockAssetCost(tiger)!.craftingCurrencyCost));
        Unlock("back-season-1").ShouldBe(NOT_UNLOCKABLE);
        Unlock("avatar-tiger").ShouldBe(OK);
        Unlock("avatar-tiger").ShouldBe(ALREADY_UNLOCKED);
        Ada.Do(() => Ada.User.Avatar = tiger);

        CrashAndLogIn();
        Ada.User.Avatar.ShouldBe(tiger);
        var newItems = Ada.Half<NewItemTrackerClient>();
        newItems.HasNewItem(tiger.UnseenItemKey).ShouldBeTrue();
        Ada.Call<bool>(done => newItems.ViewSingleItem(tiger.UnseenItemKey, _ => done(newItems.HasNewItem(tiger.UnseenItemKey))))
            .ShouldBeFalse();
    }

    [Fact]
    public void AnUnownedPlaymatOrCardBackCannotBeChosen()
    {
        Ada.Do(() =>
        {
            Ada.User.Playmat = Ada.Payout<Playmat>("playmat-legend");
            Ada.User.CardBack = Ada.Payout<CardBack>("back-season-1");
        });
        Cluster.Step(frames: 3);
        (Ada.User.Playmat.defaultPlaymat, Ada.User.CardBack.defaultCardBack).ShouldBe((true, true));
    }

    [Theory]
    [InlineData(Coins)]
    [InlineData("vip")]
    public void ARewardSurvivesACrash(string payoutId)
    {
        // Nothing else may have asked for a save.
        Cluster.Advance(seconds: 2);
        Ada.Give(payoutId);

        CrashAndLogIn();

        var payout = Ada.Payout<PayoutAsset>(payoutId);
        var inventory = Ada.Half<InventoryClient>();
        (payout is UnlockAsset unlock ? inventory.IsUnlocked(unlock) : inventory.GetCredit((CurrencyAsset)payout) == 1).ShouldBeTrue();
    }

    [Theory]
    [InlineData(2, "stamp-snail", true)]
    [InlineData(3, "stamp-snail", false)]
    [InlineData(-1, "stamp-snail", false)]
    [InlineData(0, "stamp-crown", false)]
    public void AStampNeedsASlotAndAnOwner(int slot, string payoutId, bool isPlaced)
    {
        var changes = 0;
        Ada.User.OnStampSlotChanged += (_, _) => changes++;
        Ada.Do(() => Ada.User.SetStamp(slot, Ada.Payout<Stamp>(payoutId)));
        Cluster.Step(frames: 3);
        (Ada.User.GetStamp(slot)?.PayoutId, changes).ShouldBe(isPlaced ? (payoutId, 1) : (null, 0));
    }

    [Fact]
    public void EveryTotalLevelPaysAChest()
    {
        Ada.DoOnServer<OnlineUserServer>(static user =>
        {
            user.AddOrderXP(Order.Dread, user.orderCurve.GetXPStartForLevel(4));
            user.AddOrderXP(Order.Tech, user.orderCurve.GetXPStartForLevel(8) + 3).ShouldBe(new XPLevel(8, 3));
        });

        CrashAndLogIn();

        Ada.User.GetTotalLevel().ShouldBe(11);
        Ada.Credit("chest-mega").ShouldBe(2);
        Ada.Credit("chest").ShouldBe(8);
    }

    [Fact]
    public void TwentyVictoriesADayArePaid()
    {
        Enumerable.Range(0, 21).Count(_ => Win()).ShouldBe(20);
        CrashAndLogIn();
        Win().ShouldBeFalse();

        Server.World.Clock.UtcNow += TimeSpan.FromDays(1);
        Cluster.Advance(seconds: 2);
        Win().ShouldBeTrue();
        Cluster.Step(frames: 2);
        Ada.Credit(Coins).ShouldBe(105);

        bool Win() => Server.Get(Ada.ServerHalf<OnlineUserServer>().RecordCasualOrRankedVictory);
    }

    [Fact]
    public void AClientReportsOnlyItsOwnKindOfActivity()
    {
        Ada.Do(() =>
        {
            Ada.User.OnScreenChanged(PublicPlayerActivity.FrontendStore);
            Ada.User.SetClientPublicPlayerActivity(PublicPlayerActivity.InRankedMatch);
        });
        Cluster.Step(frames: 2);
        Server.Get(() => Ada.ServerHalf<OnlineUserServer>().PublicPlayerActivity).ShouldBe(PublicPlayerActivity.FrontendStore);
    }

    [Fact]
    public void PrivateAndNamelessPlayersAreNotListed()
    {
        Cluster.StartPlayer(Server);
        Cluster.StartPlayer(Server, "Bob").DoOnServer<OnlineUserServer>(static user => user.PrivateMode = true);
        Ada.Call<List<DisplayName>>(Ada.Half<AvailableUserListerClient>().GetAvailableUsers).ShouldBe([Ada.User.DisplayName!]);
    }

    [Fact]
    public void TheListOfUsersIsLimitedInLengthAndRate()
    {
        for (var i = 0; i < AvailableUserListerServer.MaxNames; i++)
            Cluster.StartPlayer(Server, "Bob");

        var lister = Ada.Half<AvailableUserListerClient>();
        var counts = Enumerable.Range(0, 6).Select(_ => Ada.Call<List<DisplayName>>(lister.GetAvailableUsers).Count);
        counts.ShouldBe([100, 100, 100, 100, 100, 0]);
    }

    [Fact]
    public void AReferenceFindsTheClientComponentOfEachLogin()
    {
        var inventory = new NetworkBehaviourRef<InventoryClient>();
        Ada.Get(() => inventory.Value).ShouldBeSameAs(Ada.Half<InventoryClient>());
        Ada.LogOut();
        Ada.Get(() => inventory.IsAvailable).ShouldBeFalse();
        Ada.LogIn();
        Ada.Get(() => inventory.Value).ShouldBeSameAs(Ada.Half<InventoryClient>());
    }

    [Fact]
    public void AClientWithOtherAssetsIsTurnedAway()
    {
        Server.Get(static () => NetworkScriptableObjectRegistry.Instance.GetScriptableObject(2 << 24))!.Name.ShouldBe(Coins);
        var client = Cluster.StartClient(
            Server,
            static world => CardsAsset.Use(world, new CardsAsset([], CardsAsset.Instance.AllCards.Reverse()))
        );
        client.TryLogIn().ShouldBe(LoginResultCode.FAILED_INVALID_CLIENT_VERSION);
    }

    [Theory]
    [InlineData("\n", "\r\n", LoginResultCode.SUCCEEDED)]
    [InlineData("\"health\": 29", "\"health\": 28", LoginResultCode.FAILED_INVALID_CLIENT_VERSION)]
    public void AClientWithOtherCardFilesIsTurnedAway(string text, string otherText, LoginResultCode expected)
    {
        using var folder = new TempFolder();
        foreach (var file in Directory.GetFiles(CardFiles.Folder, "*.json", SearchOption.AllDirectories))
        {
            var copy = Path.Combine(folder.FullName, Path.GetRelativePath(CardFiles.Folder, file));
            Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
            File.WriteAllText(copy, File.ReadAllText(file).Replace(text, otherText));
        }

        Cluster.StartClient(Server, world => CardsAsset.Use(world, CardFiles.Load(folder.FullName))).TryLogIn().ShouldBe(expected);
    }

    [Fact]
    public void AMistakeInTheContentEndsTheApplication()
    {
        using var folder = new TempFolder();
        File.WriteAllText(Path.Combine(folder.FullName, "CurrencyAsset.json"), """[{ "wroth": 10 }]""");
        using var world = new World { Resources = new Resources(folder.FullName) };
        List<string> log = [];
        world.Log.Written += (_, text, _) => log.Add(text);

        world.Add(new SceneObject { Components = [new NetworkScriptableObjectProvider()] });
        world.Application.ExitCode.ShouldBe(1);
        log.ShouldHaveSingleItem().ShouldStartWith("CurrencyAsset.json: Could not find member 'wroth'");
    }

    [Theory]
    [InlineData("OnlineUserServer Void SetStamp(Int32, Stamp)")]
    [InlineData("AchievementComponentServer AchievementSyncArray achievements : Tarvel.SyncArray`1[Achievement]")]
    public void TheFingerprintCoversTheTypesOfCallsAndContainers(string signature) =>
        NetworkScriptableObjectProvider.Protocol.Value.Split('\n').ShouldContain(signature);

    private UnlockRarityUnlockAssetReply Unlock(string payoutId) =>
        Ada.Call<UnlockRarityUnlockAssetReply>(done => Ada.User.UnlockRarityUnlockAsset(Ada.Payout<RarityUnlockAsset>(payoutId), done));
}
