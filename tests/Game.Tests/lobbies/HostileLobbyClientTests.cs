using Tarvel.Infrastructure;

/// <summary>A client that sends every lobby and match call, in any order and with any arguments, while honest players search.</summary>
public sealed class HostileLobbyClientTests
{
    private const int CallCount = 12_000;

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void RandomCallsCauseNoExceptionAndNoSecondPaymentAndTheClientCanStillPlay(bool usesBackend)
    {
        using var cluster = new TestCluster();
        if (usesBackend)
            cluster.StartBackend();
        var ledger = new PaymentLedger();
        var server = cluster.StartServer(ledger.Install);
        var mallory = cluster.StartHeadlessPlayer(server, "Mallory");
        var caller = new RandomCaller(mallory, server);
        var honestClient = cluster.StartHeadlessPlayer(server, "Ada");
        var honest = new RandomPlayer(static _ => { });
        honestClient.Do(() => honestClient.World.Add(new SceneObject { Components = [honest] }));

        for (var i = 0; i < CallCount; i++)
        {
            StayLoggedIn();
            caller.SendCall();
            if (caller.Random.Next(3) == 0)
                cluster.Step(seconds: 0.25);
        }
        honest.ShouldStop = true;
        cluster.Advance(seconds: 1);
        StayLoggedIn();
        mallory.LogOut();
        cluster.AdvanceUntil(() => honest.HasStopped && server.Matches.Count == 0);

        cluster.Errors.Where(static error => error.Contains("Exception")).Take(3).ShouldBeEmpty();
        ledger.FindErrors(allowUnpaid: true).ShouldBeEmpty();
        ledger.PaymentCount.ShouldBeGreaterThan(10);
        mallory.LogIn().StartPracticeMatch();
        mallory.PlayToEnd().orderXPChanges.ShouldNotBeEmpty();

        // The server drops a client after too many calls to a seat that it does not have.
        void StayLoggedIn()
        {
            if (mallory.Client is not { IsLoggedIn: true, NetworkClient.PlayerNetworkEntity.IsConnected: true })
                mallory.LogIn();
        }
    }

    /// <summary>Most arguments are valid, or the calls would never get as far as a match.</summary>
    private sealed class RandomCaller(TestGameClient client, TestServer server)
    {
        private readonly List<string> lobbyIds = ["", "no such lobby", new string('x', 900)];

        public Random Random { get; } = new(Seed: 27);

        public void SendCall()
        {
            lobbyIds.AddRange([.. server.StoredLobbies.Select(static lobby => lobby.LobbyId.id!).Except(lobbyIds)]);
            var (name, arguments) = CreateCall();
            client.Do(() => client.Lobbies.NetworkEntity.NetworkRPC(name, arguments));
        }

        private (string Name, object?[] Arguments) CreateCall() =>
            Random.Next(28) switch
            {
                0 => ("CanFormOrJoinLobby", [PickEnum<LobbyType>()]),
                1 or 2 => ("FormMatchmakingLobby", [PickEnum<MatchmakingType>(), Pick(2, 2, 2, 2, 1, 0, -1, int.MaxValue)]),
                3 => ("FormPrivateAITutorialLobby", [PickEnum<TutorialMatch>()]),
                4 => ("FormPrivateAIStarterLobby", [PickEnum<Order>(), PickDeckId()]),
                5 => ("FormPrivateAIMultiLobby", [PickOrders(), PickDeckId()]),
                6 or 7 => ("SetPlayerDeck", [PickEnum<LobbyType>(), PickDeckId()]),
                8 or 9 or 10 => ("SetPlayerReady", [PickEnum<LobbyType>()]),
                11 when Random.Next(8) == 0 => ("CancelLobbyFormation", [PickEnum<LobbyType>()]),
                12 => ("LeaveFormingPrivateOrChallengeLobby", [PickEnum<LobbyType>(), PickLobbyIdOrNull()]),
                13 or 14 or 15 => ("JoinMatch", [PickLobbyId()]),
                16 => ("LeaveActiveMatch", [Pick(true, false)]),
                17 => ("LeaveInactiveMatch", [PickLobbyId()]),
                18 => ("OfferRematch", [PickLobbyIdOrNull()]),
                19 => ("DeclineRematch", [PickLobbyIdOrNull()]),
                20 => ("AddPlayersInLastMatchToFriendList", [PickLobbyIdOrNull()]),
                21 => ("SetSeenRankedWelcomePopup", []),
                22 => ("Forfeit", []),
                23 => ("SendEmoteMessage", [client.Get(static () => EmoteDatabase.Instance.First())]),
                24 => ("SendHeroInteraction", [PickNumber()]),
                25 => ("SendBuffInteraction", [PickNumber(), PickNumber(), PickNumber()]),
                26 => ("SendCardInteraction", []),
                _ => ("FindExistingMatch", []),
            };

        private T Pick<T>(params T[] choices) => choices[Random.Next(choices.Length)];

        private int PickNumber() => Pick(0, 1, -1, 3, 99, int.MinValue, int.MaxValue);

        private T PickEnum<T>()
            where T : struct, Enum => Random.Next(6) == 0 ? (T)(object)PickNumber() : Pick(Enum.GetValues<T>());

        private Order[] PickOrders() => [.. Enumerable.Range(0, Pick(0, 1, 1, 2, 4, 5, 200)).Select(_ => PickEnum<Order>())];

        private string PickDeckId() => Pick("Mountain", "Mountain", "Storm", "TutorialV2_Game1_AI", "", "no such deck");

        private string PickLobbyId() => Random.Next(4) == 0 ? Pick([.. lobbyIds]) : lobbyIds[^Random.Next(1, 4)];

        /// <summary>On the wire, a null record is a false.</summary>
        private object PickLobbyIdOrNull() => Random.Next(10) == 0 ? false : new LobbyId(PickLobbyId());
    }
}
