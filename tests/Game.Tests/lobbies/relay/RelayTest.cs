using Tarvel.Infrastructure;

/// <summary>Ada on the server that hosts her matches, and Bob on one in another location. No error may be logged.</summary>
public abstract class RelayTest : IDisposable
{
    private readonly PaymentLedger ledger = new();

    protected RelayTest()
    {
        Cluster.StartBackend();
        Host = Cluster.StartServer(world => Configure(world, "east"));
        Home = Cluster.StartServer(world => Configure(world, "west"));
        Cluster.StepUntil(() => Host.Services.DiscoveryService!.IsInstanceAvailable(IdOf(Home)));
        Ada = Cluster.StartHeadlessPlayer(Host, "Ada");
        Bob = Cluster.StartHeadlessPlayer(Home, "Bob");
        Route = new RelayRoute(IdOf(Host), "east", IdOf(Home), "west");

        void Configure(World world, string location)
        {
            LobbyFormerSettings.Instance = new() { DisableForcedCasualAIMatchmaking = true };
            Broker.Install(world, location);
            ledger.Install(world);
        }
    }

    protected TestCluster Cluster { get; } = new();

    protected MemoryBroker Broker { get; } = new();

    protected TestServer Host { get; }

    protected TestServer Home { get; }

    protected TestGameClient Ada { get; }

    protected TestGameClient Bob { get; }

    protected RelayRoute Route { get; }

    public void Dispose()
    {
        var errors = Cluster.Errors.Distinct().Take(3).Concat(ledger.FindErrors(allowUnpaid: true)).ToArray();
        Cluster.Dispose();
        GC.SuppressFinalize(this);
        errors.ShouldBeEmpty();
    }

    protected static IEnumerable<bool> ResultsOf(TestGameClient player) =>
        player.ServerHalf<MatchmakingProfileServer>().RankedMatchmakingData.WinHistory;

    protected static bool IsOnline(TestGameClient player, TestServer server) =>
        server.Get(static () => SessionTable.Instance.AllSessions.Any(static session => session.networkEntity != null))
        && player.Client.NetworkClient?.PlayerNetworkEntity != null;

    /// <summary>Forms a ranked lobby that <see cref="Host"/> hosts. Nobody has joined the match yet.</summary>
    protected LobbyId FormRankedLobby(string adasDeck = PlayerMatchExt.DefaultDeckId, string bobsDeck = PlayerMatchExt.DefaultDeckId)
    {
        Ada.Search(MatchmakingType.Ranked);
        Cluster.Advance(seconds: 1);
        Bob.Search(MatchmakingType.Ranked);
        Ada.Accept(LobbyType.Matchmade, adasDeck);
        Bob.Accept(LobbyType.Matchmade, bobsDeck);
        Ada.WaitForStatus(LobbyType.Matchmade, FormingLobbyStatus.Started);
        Bob.WaitForStatus(LobbyType.Matchmade, FormingLobbyStatus.Started);
        return Host.Matches.Single().LobbyId;
    }

    protected LobbyId StartRankedMatch(string adasDeck = PlayerMatchExt.DefaultDeckId, string bobsDeck = PlayerMatchExt.DefaultDeckId)
    {
        var lobbyId = FormRankedLobby(adasDeck, bobsDeck);
        Ada.TryJoinMatch(lobbyId).ShouldBeTrue();
        Bob.TryJoinMatch(lobbyId).ShouldBeTrue();
        Ada.WaitForBoard();
        Bob.WaitForBoard();
        return lobbyId;
    }

    /// <summary>Starts a ranked match in which nobody makes a move, and waits until its servers have fallen silent.</summary>
    protected LobbyId StartSilentMatch()
    {
        Ada.Boards.Act = Bob.Boards.Act = static _ => null;
        var lobbyId = StartRankedMatch();
        Cluster.AdvanceUntil(() => Ada.Boards.Latest!.Named("RequestAction").Any() || Bob.Boards.Latest!.Named("RequestAction").Any());
        Cluster.Advance(seconds: 1);
        return lobbyId;
    }

    protected void Rejoin(TestGameClient player, LobbyId lobbyId)
    {
        player.FindExistingMatch()!.isJoinable.ShouldBeTrue();
        player.TryJoinMatch(lobbyId).ShouldBeTrue();
        player.WaitForBoard();
    }

    protected void ShouldLeaveNothingBehind(double seconds = 1)
    {
        Cluster.Advance(seconds);
        Broker.Queues.ShouldAllBe(static address => address.RoutingKey.StartsWith("mt."));
        Home.StoredLobbies.ShouldBeEmpty();
        foreach (var server in Cluster.Servers.Where(static server => server.IsRunning))
        {
            server.Matches.ShouldBeEmpty();
            server.World.FindAll<CrossServerNetworkEntityProxy>().ShouldBeEmpty();
            server.World.FindAll<CrossServerNetworkEntity>().ShouldBeEmpty();
            ((NetworkMatchmakingService)server.Services.MatchmakingService!).CachedLobbyCount.ShouldBe(0);
        }
    }

    private static long IdOf(TestServer server) => server.Services.DiscoveryService!.GetOurInstanceId();
}
