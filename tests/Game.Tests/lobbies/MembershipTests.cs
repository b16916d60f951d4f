using Newtonsoft.Json.Linq;
using Tarvel.Infrastructure;

public abstract class MembershipTests(bool usesBackend) : LobbyTest(usesBackend)
{
    [Fact]
    public void A_player_who_drops_out_rejoins_and_finishes_with_one_result()
    {
        var lobbyId = Cluster.StartMatch(MatchmakingType.Ranked, Ada, Bob);
        Cluster.Advance(seconds: 10);
        Ada.LogOut();
        Cluster.Advance(seconds: 3);
        Ada.LogIn();

        var existing = Ada.FindExistingMatch()!;
        (existing.lobbyId, existing.isJoinable).ShouldBe((lobbyId.id, true));
        Ada.TryJoinMatch(lobbyId).ShouldBeTrue();
        Ada.ForfeitMatch(lobbyId).ShouldBeNull();
        var board = Ada.WaitForBoard();
        var digest = Ada.PlayToEnd();

        board.Named("RequestAction").ShouldNotBeEmpty();
        Bob.PlayToEnd().wasWinner.ShouldBe(!digest.wasWinner);
        StandingOf(Ada).WinHistory.ShouldBe([digest.wasWinner]);
        Ada.FindExistingMatch().ShouldBeNull();
        ShouldLeaveNothingBehind();
    }

    [Fact]
    public void A_seat_that_was_left_cannot_reach_the_board_of_the_next_match()
    {
        Ada.StartPracticeMatch();
        var oldSeat = Ada.ServerHalf<ServerController>();
        Ada.ForfeitActiveMatch();
        Ada.StartPracticeMatch();

        Ada.Server.Do(() => oldSeat.EndGame(static () => { }));
        Cluster.Advance(seconds: 1);

        Ada.HasBoardClient.ShouldBeTrue();
    }

    [Fact]
    public void A_player_who_has_forfeited_cannot_come_back_for_a_second_result()
    {
        Bob.Boards.Act = static _ => null;
        var lobbyId = Cluster.StartMatch(MatchmakingType.Ranked, Ada, Bob);
        Ada.ForfeitActiveMatch()!.wasWinner.ShouldBeFalse();
        Ada.HasBoardClient.ShouldBeFalse();
        Ada.TryJoinMatch(lobbyId).ShouldBeFalse();
        Ada.ForfeitMatch(lobbyId).ShouldBeNull();

        // Neither the record nor the session remembers the match now.
        Ada.StartPracticeMatch();
        Ada.LogOut();
        Ada.LogIn().TryJoinMatch(lobbyId).ShouldBeFalse();
        StandingOf(Ada).WinHistory.ShouldBe([false]);
    }

    [Fact]
    public void Rejoining_and_forfeiting_in_one_frame_pays_once()
    {
        var lobbyId = Cluster.StartMatch(MatchmakingType.Ranked, Ada, Bob);
        Ada.LeaveMatch().ShouldBeNull();

        Ada.DoOnServer<ActiveMatchPlayerServer>(match =>
        {
            for (var i = 0; i < 2; i++)
            {
                match.JoinMatch(lobbyId.id!, static _ => { });
                match.LeaveActiveMatch(shouldForfeit: i == 1, static _ => { });
            }
        });

        Bob.PlayToEnd();
        StandingOf(Ada).WinHistory.ShouldBe([false]);
        ShouldLeaveNothingBehind();
    }

    [Fact]
    public void Joining_another_match_first_takes_the_loss_of_an_abandoned_ranked_one()
    {
        Cluster.StartMatch(MatchmakingType.Ranked, Ada, Bob);
        Ada.LeaveMatch().ShouldBeNull();
        StandingOf(Ada).WinHistory.ShouldBeEmpty();

        Ada.StartPracticeMatch();

        StandingOf(Ada).WinHistory.ShouldBe([false]);
    }

    [Fact]
    public void A_forfeit_holds_before_the_lobby_service_has_marked_it()
    {
        var practice = Ada.StartPracticeMatch();
        Ada.LeaveMatch();
        var isBack = true;

        Ada.DoOnServer<ActiveMatchPlayerServer>(match =>
        {
            match.LeaveInactiveMatch(practice.id!, static _ => { });

            // Leaving any other match replaces the record.
            match.LastMatchLeaveData = null;
            match.JoinMatch(practice.id!, hasJoined => isBack = hasJoined);
        });

        isBack.ShouldBeFalse();
    }

    [Fact]
    public void Nobody_can_join_the_match_of_another_lobby()
    {
        var lobbyId = Ada.Call<LobbyId?>(done => Ada.Lobbies.FormPrivateAIStarterLobby(Order.Storm, PlayerMatchExt.DefaultDeckId, done))!;
        Ada.GetReady(LobbyType.Private);
        Ada.WaitForStatus(LobbyType.Private, FormingLobbyStatus.Started);

        Bob.TryJoinMatch(lobbyId).ShouldBeFalse();
        Server
            .Call<IActiveMatch?>(done => ActiveMatchTable.Instance.JoinMatch(lobbyId, Bob.ServerHalf<ActiveMatchPlayerServer>(), done))
            .ShouldBeNull();

        ExpectErrors("we are not in the lobby");
        ExpectErrors("which they are not part of");
    }

    [Fact]
    public void A_flood_of_lobbies_and_lookups_is_cut_off()
    {
        Ada.StartPracticeMatch();
        Ada.LeaveMatch();
        var lookupCount = 0;
        var searchCount = 0;

        for (var i = 0; i < 100; i++)
        {
            Ada.DoOnServer<ActiveMatchPlayerServer>(match => match.FindExistingMatch(view => lookupCount += view is null ? 0 : 1));
            Bob.DoOnServer<LobbyManagerServer>(lobbies =>
            {
                lobbies.FormMatchmakingLobby(MatchmakingType.Ranked, playerLimit: 2, hasBegun => searchCount += hasBegun ? 1 : 0);
                lobbies.CancelLobbyFormation(LobbyType.Matchmade);
            });
        }

        lookupCount.ShouldBeInRange(30, 40);
        searchCount.ShouldBeInRange(30, 40);
    }

    [Fact]
    public void A_player_has_only_one_match_against_AIs_running()
    {
        var bobsMatch = Bob.StartPracticeMatch();
        Bob.LeaveMatch();
        for (var i = 0; i < 3; i++)
        {
            Ada.StartPracticeMatch();
            Ada.LeaveMatch();
        }
        var adasMatch = Ada.StartPracticeMatch();
        Cluster.Advance(seconds: 1);

        Server.Matches.Select(static match => match.LobbyId).ShouldBe([bobsMatch, adasMatch], ignoreOrder: true);
        Server.StoredLobbies.Count.ShouldBe(2);
    }

    [Fact]
    public void A_flood_of_rejoins_is_cut_off()
    {
        var lobbyId = Cluster.StartMatch(MatchmakingType.Ranked, Ada, Bob);
        Ada.LeaveMatch();
        var joinCount = 0;

        Ada.DoOnServer<ActiveMatchPlayerServer>(match =>
        {
            for (var i = 0; i < 200; i++)
            {
                match.LeaveActiveMatch(shouldForfeit: false, static _ => { });
                match.JoinMatch(lobbyId.id!, hasJoined => joinCount += hasJoined ? 1 : 0);
            }
        });

        joinCount.ShouldBeInRange(1, 30);
        Cluster.Advance(seconds: 2);
        Ada.TryJoinMatch(lobbyId).ShouldBeTrue();
    }

    [Fact]
    public void A_win_that_was_not_collected_is_paid_after_the_next_login()
    {
        var lobbyId = Cluster.StartMatch(MatchmakingType.Ranked, Ada, Bob);
        Bob.Concede();
        Bob.PlayToEnd();
        Ada.LogOut();
        Server.Restart();
        Ada.LogIn();

        Ada.FindExistingMatch()!.isJoinable.ShouldBeFalse();
        var digest = Ada.ForfeitMatch(lobbyId)!;

        (digest.wasWinner, digest.awardedVictoryGold).ShouldBe((true, true));
        digest.playersInMatch.Select(static player => player.displayName).ShouldBe(["Ada", "Bob"], ignoreOrder: true);
        Ada.ForfeitMatch(lobbyId).ShouldBeNull();
        Ada.FindExistingMatch().ShouldBeNull();
    }

    [Fact]
    public void A_player_who_stays_in_a_finished_match_is_paid_and_put_out_after_a_minute()
    {
        Cluster.StartMatch(MatchmakingType.Ranked, Ada, Bob);
        Bob.Concede();
        Bob.PlayToEnd();

        Cluster.Advance(seconds: 55);
        StandingOf(Ada).WinHistory.ShouldBeEmpty();
        ShouldLeaveNothingBehind(seconds: 10);
        Ada.LeaveMatch().ShouldBeNull();
        StandingOf(Ada).WinHistory.ShouldBe([true]);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_match_that_never_starts_frees_its_player(bool leavesEarly)
    {
        var cancellations = 0;
        Ada.Do(() => ActiveMatchPlayerClient.OnMatchCancelled += () => cancellations++);
        Ada.Search(MatchmakingType.Ranked);
        Bob.Search(MatchmakingType.Ranked);
        Ada.Accept(LobbyType.Matchmade);
        Bob.Accept(LobbyType.Matchmade);
        Ada.JoinStartedMatch(LobbyType.Matchmade);

        if (leavesEarly)
            Ada.LeaveMatch().ShouldBeNull();
        ShouldLeaveNothingBehind(seconds: 21);

        (cancellations, Ada.HasBoardClient).ShouldBe((1, false));
        Ada.FindExistingMatch().ShouldBeNull();
        Ada.StartPracticeMatch();
    }

    [Fact]
    public void A_shutdown_leaves_no_match_and_no_lobby()
    {
        var lobbyId = Cluster.StartMatch(MatchmakingType.Ranked, Ada, Bob);
        var page = JObject.Parse(System.Text.Encoding.UTF8.GetString(Server.GetAdminPage("/active-match-table/activematches").Content));
        ((int)page[lobbyId.id!]!["ConnectedPlayerCount"]!).ShouldBe(2);

        Server.Restart();

        ShouldLeaveNothingBehind();
        Ada.LogIn().FindExistingMatch()!.isJoinable.ShouldBeFalse();
    }

    [Fact]
    public void Two_offers_lead_to_a_rematch_with_the_same_decks()
    {
        var previous = PlayShortMatch(MatchmakingType.Casual);
        Ada.Do(() => Ada.Match.OfferRematch(previous));
        Cluster.Advance(seconds: 1);
        var offers = new List<LobbyId>();
        Bob.Match.OnRematchOffered += offers.Add;
        offers.ShouldBe([previous]);

        Bob.Do(() => Bob.Match.OfferRematch(previous));
        Ada.JoinStartedMatch(LobbyType.Private).ShouldBe(Bob.JoinStartedMatch(LobbyType.Private));

        // A screen that closes declines the offer that it showed.
        Ada.Do(() => Ada.Match.DeclineRematch(previous));
        Ada.Concede();
        var digest = Bob.PlayToEnd();
        (digest.wasWinner, digest.matchmakingType, digest.awardedVictoryGold).ShouldBe((true, MatchmakingType.None, false));
    }

    [Theory]
    [InlineData("declines")]
    [InlineData("logs out")]
    [InlineData("cannot form a lobby")]
    public void An_offer_is_declined_if_the_opponent(string reason)
    {
        var previous = PlayShortMatch(MatchmakingType.Ranked);
        var first = string.CompareOrdinal(Ada.ProfileId.entryId, Bob.ProfileId.entryId) < 0 ? Ada : Bob;
        var second = first == Ada ? Bob : Ada;
        var declined = new List<LobbyId>();
        second.Match.OnRematchDeclined += declined.Add;
        second.Do(() => second.Match.OfferRematch(previous));
        Cluster.Advance(seconds: 1);

        if (reason == "declines")
        {
            first.Do(() => first.Match.DeclineRematch(previous));
        }
        else if (reason == "logs out")
        {
            first.LogOut();
        }
        else
        {
            first.Call<LobbyId?>(done => first.Lobbies.FormPrivateAITutorialLobby(TutorialMatch.Match1, done));
            first.Do(() => first.Match.OfferRematch(previous));
        }

        Cluster.Advance(seconds: 1);
        declined.ShouldBe([previous]);
        second.StartPracticeMatch();
    }

    public sealed class WithBackend() : MembershipTests(usesBackend: true);

    public sealed class WithMocks() : MembershipTests(usesBackend: false)
    {
        [Fact]
        public void A_match_that_was_lost_in_a_crash_is_offered_only_once()
        {
            var lobbyId = Ada.StartPracticeMatch();
            Cluster.Advance(seconds: 2);
            Server.Kill();
            Server.Start();
            Ada.Restart();

            Ada.LogIn().FindExistingMatch()!.isJoinable.ShouldBeFalse();
            Ada.ForfeitMatch(lobbyId).ShouldBeNull();
            Ada.FindExistingMatch().ShouldBeNull();
        }

        [Fact]
        public void A_practice_match_has_its_rematch_at_once()
        {
            var previous = Ada.StartPracticeMatch(Order.Dread);
            Ada.Concede();
            Ada.PlayToEnd();

            Ada.Do(() => Ada.Match.OfferRematch(previous));
            Cluster.Advance(seconds: 1);

            Ada.JoinStartedMatch(LobbyType.Private).ShouldNotBe(previous);
            Ada.WaitForBoard();
            Server.Matches.Single().Board!.Board.Controllers.OfType<AIController>().Single().Deck!.Hero.order1.ShouldBe(Order.Dread);
        }

        [Fact]
        public void A_deck_that_was_made_unplayable_during_the_match_earns_nothing()
        {
            var deck = Ada.GiveDeck(PlayerMatchExt.DefaultDeckId);
            Ada.StartPracticeMatch(deckId: deck.Id);
            deck.TryRemoveCard(deck.Hero);
            Ada.Submit(deck).ShouldBe(DeckConstructionError.None);

            var digest = Ada.PlayToEnd();

            digest.heroPlayed.ShouldBeNull();
            digest.orderXPChanges.ShouldBeEmpty();
        }

        [Theory]
        [InlineData(false)]
        [InlineData(true)]
        public void An_opponent_becomes_a_recent_player_and_a_friend_unless_they_are_private(bool isPrivate)
        {
            Bob.DoOnServer<OnlineUserServer>(user => user.PrivateMode = isPrivate);
            var previous = PlayShortMatch(MatchmakingType.Ranked);

            Ada.Do(() => Ada.Match.AddPlayersInLastMatchToFriendList(previous));
            Cluster.Advance(seconds: 1);

            Ada.ServerHalf<FriendListServer>().IsFriend(Bob.ProfileId).ShouldBe(!isPrivate);
            Ada.Half<FriendListClient>().RecentPlayers.Count.ShouldBe(isPrivate ? 0 : 1);
        }

        [Fact]
        public void Emotes_and_touches_reach_only_the_opponent_and_a_flood_is_cut_off()
        {
            var adaSaw = new InteractionLog(Ada);
            var bobSaw = new InteractionLog(Bob);
            Cluster.StartMatch(MatchmakingType.Ranked, Ada, Bob);
            var seat = Ada.ServerHalf<ServerController>().ID;

            Ada.Do(static () =>
            {
                var sender = MatchInteractions.Instance.Sender!;
                sender.SendEmoteMessage(EmoteDatabase.Instance.First());
                sender.SendInteraction("SendHeroInteraction", [1]);
                sender.SendInteraction("SendBuffInteraction", [2, 7, -8]);
                for (var i = 0; i < 300; i++)
                    sender.SendInteraction("SendCardInteraction", []);
            });
            Cluster.Advance(seconds: 1);

            bobSaw.Lines.Take(4).ShouldBe([$"{seat} emote 1", $"{seat} hero 0", $"{seat} buff 1 7 -8", $"{seat} card"]);
            bobSaw.Lines.Count.ShouldBeLessThan(40);
            adaSaw.Lines.ShouldBeEmpty();
        }
    }

    private sealed class InteractionLog : GameInteractionHandler
    {
        public InteractionLog(TestGameClient player)
        {
            var interactions = player.World.Get<MatchInteractions>();
            interactions.Handler = this;
            interactions.OnEmoteMessageReceived += (seat, emote) => Lines.Add($"{seat} emote {emote.Id}");
        }

        public List<string> Lines { get; } = [];

        public void OnCardInteraction(int seat) => Lines.Add($"{seat} card");

        public void OnHeroInteraction(int seat, int heroIndex) => Lines.Add($"{seat} hero {heroIndex}");

        public void OnBuffInteraction(int seat, int side, int runtimeId, int assetId) =>
            Lines.Add($"{seat} buff {side} {runtimeId} {assetId}");
    }
}
