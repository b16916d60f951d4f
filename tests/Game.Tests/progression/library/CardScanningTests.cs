using Tarvel.Infrastructure;
using static Tarvel.Infrastructure.TagClaimResult;

/// <summary>The claim call, against a backend, so that the registry's answers take time.</summary>
public sealed class CardScanningTests : IDisposable
{
    private const int CardId = 1001;

    private readonly TestCluster cluster = new();
    private readonly TestBackend backend;
    private readonly TestServer server;
    private readonly TestGameClient ada;
    private readonly TestGameClient bob;

    public CardScanningTests()
    {
        backend = cluster.StartBackend();
        server = cluster.StartServer();
        ada = cluster.StartPlayer(server);
        bob = cluster.StartPlayer(server);
    }

    public void Dispose() => cluster.Dispose();

    [Fact]
    public void ACardIsOwnedWhenTheAnswerArrivesAndOnlyOnceHoweverOftenItIsSent()
    {
        var tag = IssueCard();
        List<(TagClaimResult, uint)> answers = [];
        for (var i = 0; i < 3; i++)
            ada.Do<CardLibraryClient>(library => library.ClaimTag(tag, scan => answers.Add((scan.Result, CountCopies(ada)))));
        cluster.StepUntil(() => answers.Count == 3);

        answers.ShouldBe([(Claimed, 1u), (AlreadyOwned, 1u), (AlreadyOwned, 1u)]);
        cluster.LogLines.ShouldAllBe(line => !line.Contains($"{tag}"));
    }

    [Fact]
    public void AClaimRightAfterTheLoginIsNotUndoneByTheRegistrysList()
    {
        var tag = IssueCard();
        ada.LogOut();
        cluster.Web.Filter = static message => !message.Text.Contains("getTags");
        ada.LogIn();
        var answers = Send(ada, [tag]);
        cluster.Advance(seconds: 1);
        answers.ShouldBeEmpty();

        cluster.AdvanceUntil(() => answers.Count == 1);
        (answers[0].Result, CountCopies(ada)).ShouldBe((Claimed, 1u));
    }

    [Fact]
    public void OfTwoPlayersWhoClaimACardAtOnceOneEndsUpWithIt()
    {
        var card = IssueCard();
        var tribute = IssueTribute();
        var adas = Send(ada, [card, tribute]);
        var bobs = Send(bob, [card, tribute]);
        cluster.StepUntil(() => adas.Count + bobs.Count == 4);
        cluster.Step(frames: 3);

        (CountCopies(ada) + CountCopies(bob)).ShouldBe(1u);
        new[] { adas[1].Result, bobs[1].Result }.ShouldBe([Claimed, NewlyScanned], ignoreOrder: true);
        (Tribute(ada).NumDifferentMyTributeCards + Tribute(bob).NumDifferentMyTributeCards).ShouldBe(1);
    }

    [Fact]
    public void ACardTakesItsExperienceToTheNextPlayerAndBack()
    {
        var tag = IssueCard();
        Claim(ada, tag);
        ada.DoOnServer<CardLibraryServer>(static library => library.AddCardXP([CardId], xp: 310));
        cluster.Advance(seconds: 1);

        var scan = Claim(bob, tag);
        (scan.CardId, scan.Xp, scan.HadOtherOwner, CountCopies(ada)).ShouldBe((CardId, 310, true, 0u));
        (Claim(ada, tag).Xp, CountCopies(ada), CountCopies(bob)).ShouldBe((310, 1u, 0u));
    }

    [Fact]
    public void ExperienceThatTheRegistryMissedIsSentAgainAfterTheNextLogin()
    {
        var tag = IssueCard();
        Claim(ada, tag);
        cluster.Web.Filter = static message => !message.Text.Contains("saveExperience");
        ada.DoOnServer<CardLibraryServer>(static library => library.AddCardXP([CardId], xp: 310));
        cluster.Advance(seconds: 1);
        cluster.Web.Filter = null;

        ada.LogOut();
        ada.LogIn();
        cluster.Advance(seconds: 1);

        Claim(bob, tag).Xp.ShouldBe(310);
    }

    [Fact]
    public void APlayerOnAnotherServerKeepsATakenCardForOneMatchAtMost()
    {
        var cleo = cluster.StartPlayer(cluster.StartServer());
        var taken = IssueCard();
        Claim(cleo, taken);
        Claim(cleo, IssueCard());
        Claim(ada, taken);

        var match = cleo.Get(static () => PlayerProgressExt.CreateMatchRecord(MatchmakingType.Casual));
        cleo.DoOnServer<ActiveMatchPlayerServer>(player => player.HandleMatchEnd(match));
        cluster.Advance(seconds: 1);

        (CountCopies(ada), CountCopies(cleo)).ShouldBe((1u, 1u));
    }

    [Fact]
    public void PassingCardsBackAndForthPaysNothingMore()
    {
        ulong[] tags = [IssueCard(), IssueTribute()];

        // A login applies the referrals, and the scans that others have made.
        string PassAround()
        {
            foreach (var player in (TestGameClient[])[ada, bob])
                Array.ForEach(tags, tag => Claim(player, tag));
            foreach (var player in (TestGameClient[])[ada, bob])
            {
                player.LogOut();
                player.LogIn();
            }
            cluster.Advance(seconds: 1);
            (CountCopies(ada), CountCopies(bob)).ShouldBe((0u, 1u));
            return Export<TributeServer>(ada) + Export<TributeServer>(bob) + Export<InventoryServer>(ada) + Export<InventoryServer>(bob);
        }

        var afterFirstRound = PassAround();
        PassAround().ShouldBe(afterFirstRound);
    }

    [Fact]
    public void ATributeCardCountsOnceForEachPlayerEvenBeforeTheClientIsReady()
    {
        var tag = IssueTribute();
        foreach (var player in (TestGameClient[])[ada, ada, bob, bob])
            Claim(player, tag);
        ada.Do<TributeClient>(static tribute => tribute.SetSafeToGiveRewards());
        cluster.Step(frames: 5);

        (Tribute(ada).NumDifferentMyTributeCards, Tribute(ada).TotalMyTributeCardScans).ShouldBe((1, 1));
        (Tribute(bob).NumDifferentOtherTributeCards, Tribute(bob).TotalOtherTributeCardScans).ShouldBe((1, 2));
    }

    [Fact]
    public void OnlyAPlayersFirstScanRefersThem()
    {
        ulong[] tags = [IssueTribute(), IssueTribute()];
        foreach (var tag in tags)
            Claim(ada, tag);
        foreach (var tag in tags)
            Claim(bob, tag);
        var cleo = cluster.StartPlayer(server);
        Claim(cleo, IssueCard());
        Claim(cleo, tags[0]);

        ada.LogOut();
        ada.LogIn();
        cluster.Advance(seconds: 1);

        Tribute(ada).ReferralPoints.ShouldBe(1);
        var adasAccount = ada.ServerHalf<SessionComponent>().parentId.entryId!;
        Export<TributeServer>(bob).ShouldContain(adasAccount);
        Export<TributeServer>(cleo).ShouldNotContain(adasAccount);
    }

    [Fact]
    public void APlayerWhoLeavesBeforeTheAnswerStillGetsTheCardAndRefersItsOwner()
    {
        var tag = IssueCard();
        Claim(ada, tag);
        backend.IsFrozen = true;
        Send(bob, [tag]);
        cluster.Step(frames: 3);
        bob.Do(() => bob.Client.NetworkClient!.Disconnect(DisconnectReason.CLIENT_LOGOUT));
        cluster.Step(frames: 10);
        backend.IsFrozen = false;
        cluster.Advance(seconds: 2);

        ada.LogOut();
        ada.LogIn();
        bob.LogIn();
        cluster.Advance(seconds: 1);

        (CountCopies(bob), Tribute(ada).ReferralPoints).ShouldBe((1u, 1));
        cluster.Errors.ShouldBeEmpty();
    }

    [Fact]
    public void AFloodOfGuessesLearnsNothingAndHardlyReachesTheRegistry()
    {
        var tag = IssueCard();
        var requests = 0;
        cluster.Web.Filter = message =>
        {
            requests += message.Text.Contains("claimTag") ? 1 : 0;
            return true;
        };
        ulong[] guesses =
        [
            0,
            ulong.MaxValue,
            tag | 1UL << 48,
            .. Enumerable.Range(1, 10).Select(static i => (ulong)i),
            .. Enumerable.Repeat(tag, 300),
        ];

        // Spread over a few frames, because the network drops a client that sends them all in one.
        List<CardScan> answers = [];
        foreach (var chunk in guesses.Chunk(20))
        {
            foreach (var guess in chunk)
                ada.Do<CardLibraryClient>(library => library.ClaimTag(guess, answers.Add));
            cluster.Step();
        }
        cluster.StepUntil(() => answers.Count == guesses.Length);

        answers.Count(static scan => scan.Result == UnknownTag).ShouldBe(TagRegistry.FreeGuesses);
        answers.ShouldAllBe(static scan => !scan.IsAccepted && scan.CardId == 0);
        requests.ShouldBeInRange(1, CardLibraryServer.MaxClaimsAtOnce + 2);
        Claim(bob, tag).Result.ShouldBe(Claimed);
    }

    [Fact]
    public void AClaimFailsWhileTheRegistryDoesNotAnswer()
    {
        cluster.Web.Filter = static message => !message.Text.Contains("claimTag");
        var answers = Send(ada, [IssueCard()]);

        cluster.AdvanceUntil(() => answers.Count == 1);

        (answers[0].Result, CountCopies(ada)).ShouldBe((Failed, 0u));
    }

    private static uint CountCopies(TestGameClient player) => player.Half<CardLibraryClient>().GetTotalPhysicalCards();

    private static TributeClient Tribute(TestGameClient player) => player.Half<TributeClient>();

    private static string Export<T>(TestGameClient player)
        where T : Component, ProfileContainer
    {
        var writer = new SimpleJsonWriter();
        player.DoOnServer<T>(container => writer.AddObject(container.ExportState));
        return writer.ToJson();
    }

    private static List<CardScan> Send(TestGameClient player, ulong[] tags)
    {
        List<CardScan> answers = [];
        foreach (var tag in tags)
            player.Do<CardLibraryClient>(library => library.ClaimTag(tag, answers.Add));
        return answers;
    }

    private static CardScan Claim(TestGameClient player, ulong tag) =>
        player.Call<CardScan>(done => player.Half<CardLibraryClient>().ClaimTag(tag, done));

    private ulong IssueCard() => backend.Get(static () => TagRegistry.Open().IssueCard(CardId));

    private ulong IssueTribute() => backend.Get(static () => TagRegistry.Open().IssueTribute("tribute-storm"));
}
