using Tarvel.Infrastructure;

public sealed class RelayedMatchTests : RelayTest
{
    [Fact]
    public void ARankedMatchWithTwoFullDecksIsPlayedToItsEnd()
    {
        var adasDeck = Ada.GiveDeck("Storm");
        var bobsDeck = Bob.GiveDeck("Dread");
        StartRankedMatch(adasDeck.Id, bobsDeck.Id);
        var seat = Host.Get(() => ActiveMatchTable.Instance.GetRemoteUserComponent<ServerController>(Bob.ProfileId.entryId!))!;
        var board = Bob.WaitForBoard();
        seat.CardBack.ShouldBe(Bob.ServerHalf<OnlineUserServer>().CardBack);
        seat.Playmat.ShouldBe(Bob.ServerHalf<OnlineUserServer>().Playmat);

        var digest = Bob.PlayToEnd();

        board.Named("RequestAction").ShouldNotBeEmpty();
        Bob.ServerHalf<ActiveMatchPlayerServer>().LastMatchLeaveData!.cardsPlayed.ShouldNotBeEmpty();
        Ada.PlayToEnd().wasWinner.ShouldBe(!digest.wasWinner);
        ResultsOf(Bob).ShouldBe([digest.wasWinner]);
        digest.orderXPChanges.ShouldNotBeEmpty();

        // The lobby and the record are single strings, and must stay far from the limit of 32 KB.
        var replies = Broker.Published.Where(static message => message.Address.RoutingKey.StartsWith("rt."));
        replies.Max(static message => message.Body.Length).ShouldBeLessThan(8 * 1024);
        ShouldLeaveNothingBehind();
    }

    [Fact]
    public void EmotesCrossInBothDirections()
    {
        var adaSaw = new List<int>();
        var bobSaw = new List<int>();
        Ada.World.Get<MatchInteractions>().OnEmoteMessageReceived += (_, emote) => adaSaw.Add(emote.Id);
        Bob.World.Get<MatchInteractions>().OnEmoteMessageReceived += (_, emote) => bobSaw.Add(emote.Id);
        StartSilentMatch();

        Ada.Do(static () => MatchInteractions.Instance.Sender!.SendEmoteMessage(EmoteDatabase.Instance.First()));
        Bob.Do(static () => MatchInteractions.Instance.Sender!.SendEmoteMessage(EmoteDatabase.Instance.ElementAt(1)));
        Cluster.Advance(seconds: 1);

        adaSaw.ShouldBe([2]);
        bobSaw.ShouldBe([1]);
    }

    [Fact]
    public void TheFirstCallsWaitForAJoinReplyThatTheyHaveOvertaken()
    {
        var lobbyId = FormRankedLobby();
        Ada.TryJoinMatch(lobbyId);
        Broker.IsDelayed = static queue => queue.StartsWith("rt.");
        Bob.Do(() => Bob.Match.JoinMatch(lobbyId.id!, static _ => { }));
        Cluster.Advance(seconds: 5);
        Host.Matches.Single().HasStarted.ShouldBeTrue();

        Broker.IsDelayed = static _ => false;

        Bob.Concede();
        Bob.PlayToEnd().wasWinner.ShouldBeFalse();
    }

    [Fact]
    public void ACallFromTheProxyOfAnEarlierSessionDoesNotReachAJoiningPlayer()
    {
        var lobbyId = StartSilentMatch();
        var (address, staleCall) = Broker.Published.Last(static message => message.Address.RoutingKey.StartsWith("xe."));
        Bob.LeaveMatch();
        Bob.FindExistingMatch();

        Bob.Do(() => Bob.Match.JoinMatch(lobbyId.id!, static _ => { }));
        Cluster.StepUntil(() => Broker.Publish(address, staleCall));

        Bob.WaitForBoard();
        Bob.Concede();
        Ada.PlayToEnd().wasWinner.ShouldBeTrue();
    }

    [Fact]
    public void APlayerWhoDropsOutRejoinsAndFinishesWithOneResult()
    {
        var lobbyId = StartRankedMatch();
        Cluster.Advance(seconds: 10);
        Bob.LogOut();
        Bob.LogIn();

        Rejoin(Bob, lobbyId);
        var board = Bob.WaitForBoard();
        var digest = Bob.PlayToEnd();

        board.Named("RequestAction").ShouldNotBeEmpty();
        Ada.PlayToEnd().wasWinner.ShouldBe(!digest.wasWinner);
        ResultsOf(Bob).ShouldBe([digest.wasWinner]);
        ShouldLeaveNothingBehind();
    }

    [Fact]
    public void TwoOffersLeadToARematch()
    {
        var previous = StartRankedMatch();
        Bob.Concede();
        Ada.PlayToEnd();
        Bob.PlayToEnd();

        Ada.Do(() => Ada.Match.OfferRematch(previous));
        Bob.Do(() => Bob.Match.OfferRematch(previous));
        Ada.JoinStartedMatch(LobbyType.Private).ShouldBe(Bob.JoinStartedMatch(LobbyType.Private));
        Ada.Concede();

        Bob.PlayToEnd().wasWinner.ShouldBeTrue();
        Ada.PlayToEnd().wasWinner.ShouldBeFalse();
        ShouldLeaveNothingBehind();
    }

    [Fact]
    public void AChallengeOfAFriendLeadsToAMatch()
    {
        var deck = Ada.Get(static () => CardsAsset.Instance.First(static deck => deck.Id == PlayerMatchExt.DefaultDeckId));
        var adaPuid = Ada.Puid;
        var bobPuid = Bob.Puid;
        Ada.Call<bool>(done => Ada.Half<FriendListClient>().AddFriendByPuid(bobPuid, markAsNewItem: false, done));
        Bob.Call<bool>(done => Bob.Half<FriendListClient>().AddFriendByPuid(adaPuid, markAsNewItem: false, done));
        Cluster.Advance(seconds: 1);

        Bob.Call<ChallengeResult>(done => Bob.Half<ClientChallengeManager>().AddChallengeOut(adaPuid, challengedName: null, done));
        Cluster.Advance(seconds: 1);
        Ada.Call<bool>(done => Ada.Half<ClientChallengeManager>().AcceptChallengeIn(bobPuid, deck, done)).ShouldBeTrue();
        Cluster.Advance(seconds: 1);
        Bob.Call<bool>(done => Bob.Half<ClientChallengeManager>().ConfirmChallengeOut(adaPuid, deck, done)).ShouldBeTrue();
        Ada.JoinStartedMatch(LobbyType.Challenge).ShouldBe(Bob.JoinStartedMatch(LobbyType.Challenge));

        Ada.PlayToEnd().wasWinner.ShouldBe(!Bob.PlayToEnd().wasWinner);
        ShouldLeaveNothingBehind();
    }

    [Fact]
    public void APlayerWhoStaysInAFinishedMatchIsPaidAfterAMinute()
    {
        StartRankedMatch();
        Ada.Concede();
        Ada.PlayToEnd();

        ShouldLeaveNothingBehind(seconds: 65);

        Bob.LeaveMatch().ShouldBeNull();
        ResultsOf(Bob).ShouldBe([true]);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AMatchThatNeverStartsFreesItsPlayer(bool leavesEarly)
    {
        var cancellations = 0;
        Bob.Do(() => ActiveMatchPlayerClient.OnMatchCancelled += () => cancellations++);
        Bob.TryJoinMatch(FormRankedLobby()).ShouldBeTrue();

        if (leavesEarly)
            Bob.LeaveMatch().ShouldBeNull();
        ShouldLeaveNothingBehind(seconds: 21);

        (cancellations, Bob.HasBoardClient).ShouldBe((1, false));
        Bob.FindExistingMatch().ShouldBeNull();
        Bob.StartPracticeMatch();
    }

    [Fact]
    public void ACallWithAResultIsAnsweredByTheHost()
    {
        StartSilentMatch();
        var userId = Bob.ProfileId.entryId!;
        Host.Do(() => ActiveMatchTable.Instance.GetRemoteUserComponent<NetworkEntity>(userId)!.AddNetworkBehaviour<Doubler>());
        Bob.DoOnServer<CrossServerNetworkEntity>(static relay => relay.RegisterProxyRPCs<Doubler>());

        Bob.Call<int>(done => Bob.Match.NetworkRPCWithReply<int>(nameof(Doubler.Twice), 21).HandleReply(done)).ShouldBe(42);
    }

    private sealed class Doubler : NetworkBehaviour
    {
        [NetworkRPC]
        public int Twice(int number) => 2 * number;
    }
}
