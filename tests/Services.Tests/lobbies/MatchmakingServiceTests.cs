/*
 * Runs the matchmaking tests against the mock and against the backend, through the nested classes
 * Mock and Network. Create, Join, Leave, Get and List turn the callback-based service calls into
 * plain return values, and every lobby they create holds two players. Network adds tests for what
 * only exists with a backend: cached lobbies with registered holders, malformed answers, outdated
 * notifications and servers that disappear.
 */
using static Tarvel.Infrastructure.Lobby;
using static Tarvel.Infrastructure.LobbyFilter;

public abstract class MatchmakingServiceTests(bool usesBackend) : ServiceTest<MatchmakingService>(usesBackend)
{
    private static readonly ProfileId Ada = ProfileId.ForUser("ada");
    private static readonly ProfileId Bob = ProfileId.ForUser("bob");

    [Fact]
    public void ALobbyFillsReportsItsChangesAndGoesWithItsLastPlayer()
    {
        // A double can't hold long.MaxValue exactly, so a detour through floating point on the way
        // to the backend would show up below.
        var lobbyId = Create(("big", long.MaxValue));
        Join(lobbyId, Ada).ShouldBeTrue();
        // This one object is read for the rest of the test, so later changes must reach the cached
        // instance instead of replacing it.
        var lobby = Service.GetCachedLobby(lobbyId)!;
        var seenCounts = new List<int>();
        lobby.OnUpdated += updated => seenCounts.Add(updated.PlayersInLobby.Count);

        Join(lobbyId, Bob).ShouldBeTrue();
        // Two players fill the lobby, so the third is refused, and the counts seen below must not
        // contain 3.
        Join(lobbyId, ProfileId.ForUser("carl")).ShouldBeFalse();
        Call<bool>(done => Service.SetPlayerLobbyData(lobbyId, Bob, "isReady", value: true, done)).ShouldBeTrue();

        // Several updates may carry the same count, as when only player data changes, so just the
        // distinct values are compared.
        seenCounts.Distinct().ShouldBe([1, 2]);
        lobby.GetPlayerMetaDataValue<bool>(Bob, "isReady").ShouldBeTrue();
        lobby.GetMetaDataValue<long>("big").ShouldBe(long.MaxValue);

        // The flag blocks leaving only: lobby data can still be set, while Leave returns false and
        // logs exactly one error.
        lobby.IsLeavable = false;
        Call<bool>(done => Service.SetLobbyData(lobbyId, "note", "kept", done)).ShouldBeTrue();
        Leave(lobbyId, Ada).ShouldBeFalse();
        Cluster.Errors.Single().ShouldContain("tried to leave unleavable lobby");

        // The tuple is evaluated from left to right, so Bob is the last to leave, and his leaving
        // removes the lobby.
        lobby.IsLeavable = true;
        (Leave(lobbyId, Ada), Leave(lobbyId, Bob)).ShouldBe((true, true));
        Get(lobbyId).ShouldBeNull();
    }

    [Fact]
    public void ALobbyThatNobodyJoinsIsDroppedAfterFiveMinutes()
    {
        var empty = Create();
        var joined = Create();
        Join(joined, Ada);

        // The checks at 295 and 305 seconds lie on either side of the 300 second limit. The joined
        // lobby is just as old but survives because it has a player.
        Cluster.Advance(seconds: 295);
        Get(empty).ShouldNotBeNull();
        Cluster.Advance(seconds: 10);

        Get(empty).ShouldBeNull();
        List().ShouldBe([joined]);
    }

    [Fact]
    public void ASearchByRatingKeepsTheWindowAndPutsTheNearestFirst()
    {
        // Ada is alone in each lobby, so the average is her rating. 1100 lies outside 1000 ± 50,
        // and 990 is 10 away against 40 for 1040, so the last lobby comes first.
        var lobbies = new[] { 1040f, 1100f, 990f }.Select(rating => CreateWithPlayer(Ada, rating)).ToArray();
        // A lobby without players has no ratings to average and must not show up in the result.
        Create();

        List(CreateFilter(LobbyFilterType.PlayerMetaDataNumericAverageNear, "rating", 1000f, 50f)).ShouldBe([lobbies[2], lobbies[0]]);
    }

    [Fact]
    public void EachFilterSelectsItsLobby()
    {
        var low = CreateWithPlayer(Ada, rating: 10, ("n", 1), ("s", "a"));
        var high = CreateWithPlayer(Bob, rating: 20, ("n", 2), ("b", true));
        // Strict is the exact result. Each lobby has one free slot, so asking for two finds none.
        // A missing "b" counts as false, which selects low. The near filters sort by distance: for
        // n near 5, high is 3 away and low 4. Min and max include their limit, and a result count
        // of 1 keeps the lobby created first.
        LobbyId[] both = [low, high];
        (LobbyFilter Filter, LobbyId[] Strict, bool MockIgnoresIt)[] cases =
        [
            (CreateFilter(LobbyFilterType.SlotsAvailable, 2), [], false),
            (CreateFilter(LobbyFilterType.MetaDataExists, "b", null), [high], false),
            (CreateFilter(LobbyFilterType.MetaDataBoolExact, "b", false), [low], false),
            (CreateFilter(LobbyFilterType.MetaDataNumericExact, "n", 2), [high], false),
            (CreateFilter(LobbyFilterType.MetaDataString, "s", "a"), [low], false),
            (CreateFilter(LobbyFilterType.MetaDataNumericNear, "n", 5), [high, low], false),
            (CreateFilter(LobbyFilterType.PlayerMetaDataNumericAggregateNear, "rating", 19), [high, low], false),
            (CreateFilter(LobbyFilterType.Player, Bob), [high], false),
            (CreateFilter(LobbyFilterType.ResultCountFilter, 1), [low], true),
            (CreateFilter(LobbyFilterType.MetaDataNumericMin, "n", 2ul), [high], true),
            (CreateFilter(LobbyFilterType.MetaDataNumericMax, "n", 1), [low], true),
            (CreateFilter(LobbyFilterType.PlayerMetaDataNumericAggregateMin, "rating", 15), [high], true),
            (CreateFilter(LobbyFilterType.PlayerMetaDataNumericAverageMax, "rating", 15), [low], true),
            (CreateFilter(LobbyFilterType.NotPlayer, Ada), [high], true),
            (CreateFilter(LobbyFilterType.LobbyVisibility, LobbyVisibility.AI), [], true),
        ];

        // The mock doesn't apply the filters marked as ignored and returns both lobbies in order
        // of creation. The filter type is passed as the message, to tell which case failed.
        foreach (var (filter, strict, mockIgnoresIt) in cases)
            List(filter).ShouldBe(mockIgnoresIt && Service is MockMatchmakingService ? both : strict, filter.FilterType.ToString());
    }

    /// <summary>
    /// The success flag is dropped, so a failed creation shows up as a null id. Giving the same key
    /// twice throws in ToDictionary.
    /// </summary>
    private LobbyId Create(params (string Key, object? Value)[] data) =>
        Call<LobbyId?>(done =>
            Service.CreateLobby(LobbyType.Matchmade, LobbyVisibility.Public, playerLimit: 2, data.ToDictionary(), [], (_, id) => done(id))
        )!;

    private LobbyId CreateWithPlayer(ProfileId player, float rating, params (string Key, object? Value)[] data)
    {
        var lobbyId = Create(data);
        Join(lobbyId, player, rating);
        return lobbyId;
    }

    private bool Join(LobbyId lobbyId, ProfileId player, float rating = 0) =>
        Call<bool>(done => Service.JoinLobby(lobbyId, player, new DisplayName(player.entryId, 1), [new("rating", rating)], done));

    private bool Leave(LobbyId lobbyId, ProfileId player) => Call<bool>(done => Service.LeaveLobby(lobbyId, player, done));

    private Lobby? Get(LobbyId lobbyId) => Call<Lobby?>(done => Service.GetLobbyById(lobbyId, (_, lobby) => done(lobby)));

    /// <summary>
    /// Compares by id, in the order the service returns. Without filters it lists every lobby.
    /// </summary>
    private LobbyId[] List(params LobbyFilter[] filters) =>
        Call<LobbyId[]>(done => Service.ListLobbies(filters, lobbies => done([.. lobbies.Select(static lobby => lobby.LobbyId)])));

    public sealed class Mock() : MatchmakingServiceTests(usesBackend: false);

    public sealed class Network() : MatchmakingServiceTests(usesBackend: true)
    {
        [Fact]
        public void ALobbyIsCachedUntilEveryRegistrationIsReleased()
        {
            var lobby = Get(Create())!;
            Server.Do(() =>
            {
                // Ada registers twice, and the blanket release for her must drop both
                // registrations at once.
                foreach (var holder in new[] { Ada, Ada, ProfileId.InvalidId })
                    Service.RegisterInterestInLobby(lobby, holder);
                Service.UnregisterInterestInAllLobbies(Ada);
                // For the invalid id the blanket release does nothing, as the next check shows.
                // Its registration ends only with the release for this one lobby, and then the
                // lobby leaves the cache.
                Service.UnregisterInterestInAllLobbies(ProfileId.InvalidId);
                Service.GetCachedLobby(lobby.LobbyId).ShouldBeSameAs(lobby);

                Service.UnregisterInterestInLobby(lobby.LobbyId, ProfileId.InvalidId);
                Service.GetCachedLobby(lobby.LobbyId).ShouldBeNull();
            });
        }

        [Fact]
        public void AnAnswerWithoutAnIdIsAFailedCreation()
        {
            // The answer stays valid JSON but lacks the property with the id, so creation must
            // fail although the request itself went through.
            Cluster.Web.Rewrite = static text => text.Replace("\"lobbyId\"", "\"other\"");

            Call<bool>(done =>
                    Service.CreateLobby(LobbyType.Private, LobbyVisibility.AI, playerLimit: 2, null, [], (success, _) => done(success))
                )
                .ShouldBeFalse();
        }

        [Fact]
        public void AnUpdateThatIsNotNewerChangesNothing()
        {
            var lobbyId = Create();
            Join(lobbyId, Ada);
            // The snapshot is taken while Ada is alone. If it were applied after Bob joined, the
            // lobby would show one free slot again instead of none.
            var stale = Service.GetCachedLobby(lobbyId)!.ToJObject();
            Join(lobbyId, Bob);

            Server.Do(() => Server.Services.JsonRpcServer.SimulateNotification("updateLobby", version: 1, stale));

            Service.GetCachedLobby(lobbyId)!.FreeSlots.ShouldBe(0);
        }

        [Fact]
        public void TheLobbiesOfAServerThatHasGoneAreDropped()
        {
            // The lobby has a player and only one second passes, so the five minute limit for
            // empty lobbies can't be what removes it.
            Join(Create(), Ada);

            Server.Stop();
            Cluster.Advance(seconds: 1);

            Server.StoredLobbies.ShouldBeEmpty();
        }
    }
}
