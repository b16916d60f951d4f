using System.Runtime.CompilerServices;
using CardData;

/// <summary>
/// Takes headless players through lobbies and matches. Each method steps the cluster until it is done, and throws if it fails.
/// </summary>
public static class PlayerMatchExt
{
    /// <summary>A built-in deck, which any player may use on a server that is not in production.</summary>
    public const string DefaultDeckId = "Mountain";

    private const double MaxMatchSeconds = 7200;

    extension(TestCluster cluster)
    {
        /// <summary>Starts a logged-in player who can play hosted matches.</summary>
        public TestGameClient StartHeadlessPlayer(TestServer server, string? name = null) =>
            cluster.StartPlayer(server, name, HeadlessBoards.Install);

        /// <summary>Lets time pass in long frames until a condition holds, for as long as a match can take.</summary>
        public void AdvanceUntil(Func<bool> condition, [CallerArgumentExpression(nameof(condition))] string text = "")
        {
            var deadline = cluster.UtcNow.AddSeconds(MaxMatchSeconds);
            while (!condition())
            {
                if (cluster.UtcNow > deadline)
                    throw new TimeoutException($"Never held: {text}. Errors:\n{string.Join("\n", cluster.Errors.Take(10))}");
                cluster.Advance(seconds: 0.1);
                if (cluster.UsesSockets)
                    MainLoop.Sleep(0.001);
            }
        }

        /// <summary>Has two players search, choose their decks and join their match. Returns its lobby.</summary>
        public LobbyId StartMatch(MatchmakingType type, TestGameClient first, TestGameClient second)
        {
            first.Search(type);
            second.Search(type);
            first.Accept(LobbyType.Matchmade);
            second.Accept(LobbyType.Matchmade);
            first.JoinStartedMatch(LobbyType.Matchmade);
            var lobbyId = second.JoinStartedMatch(LobbyType.Matchmade);
            second.WaitForBoard();
            return lobbyId;
        }
    }

    extension(TestGameClient player)
    {
        public LobbyManagerClient Lobbies => player.Half<LobbyManagerClient>();

        public ActiveMatchPlayerClient Match => player.Half<ActiveMatchPlayerClient>();

        public HeadlessBoards Boards => player.World.Get<HeadlessBoards>();

        /// <summary>True from joining a match until it ends or the player leaves it.</summary>
        public bool HasBoardClient => player.Match.Object.Get<BoardClient>() != null;

        public FormingLobbyStatus? GetStatus(LobbyType type) => player.Lobbies.GetFormationView(type)?.Status;

        public FormingLobbyView WaitForStatus(LobbyType type, FormingLobbyStatus status)
        {
            player.Cluster.AdvanceUntil(() => player.GetStatus(type) == status);
            return player.Lobbies.GetFormationView(type)!;
        }

        /// <summary>Begins a search, and steps until the client sees it.</summary>
        public void Search(MatchmakingType type)
        {
            player.Do(() => player.Lobbies.FormMatchmakingLobby(type, MatchmadeLobbyFormer.PlayersPerMatch, static () => { }));
            player.Cluster.StepUntil(() => player.Lobbies.IsFormationInProgress(LobbyType.Matchmade));
        }

        /// <summary>Waits until the lobby is full, chooses a deck and gets ready.</summary>
        public void Accept(LobbyType type, string deckId = DefaultDeckId)
        {
            player.WaitForStatus(type, FormingLobbyStatus.WaitingDecks);
            Require(player.Call<bool>(done => player.Lobbies.SetPlayerDeck(type, deckId, done)), "Choosing the deck");
            player.GetReady(type);
        }

        public void GetReady(LobbyType type) =>
            Require(player.Call<bool>(done => player.Lobbies.SetPlayerReady(type, done)), "Getting ready");

        /// <summary>Waits until the lobby has led to a match, and joins it.</summary>
        public LobbyId JoinStartedMatch(LobbyType type)
        {
            var lobbyId = new LobbyId(player.WaitForStatus(type, FormingLobbyStatus.Started).lobbyId!);
            Require(player.TryJoinMatch(lobbyId), "Joining the match");
            return lobbyId;
        }

        public bool TryJoinMatch(LobbyId lobbyId) => player.Call<bool>(done => player.Match.JoinMatch(lobbyId.id!, done));

        /// <summary>Forms a lobby against one AI, gets ready and joins the match.</summary>
        public LobbyId StartPracticeMatch(Order aiOrder = Order.Storm, string deckId = DefaultDeckId) =>
            player.StartPrivateMatch(done => player.Lobbies.FormPrivateAIStarterLobby(aiOrder, deckId, done));

        /// <summary>Forms a private lobby by the given call, gets ready and joins the match.</summary>
        public LobbyId StartPrivateMatch(Action<Action<LobbyId?>> formLobby)
        {
            Require(player.Call(formLobby) is not null, "Forming the lobby");
            player.Cluster.StepUntil(() => player.Lobbies.IsFormationInProgress(LobbyType.Private));
            player.GetReady(LobbyType.Private);
            var lobbyId = player.JoinStartedMatch(LobbyType.Private);
            player.WaitForBoard();
            return lobbyId;
        }

        /// <summary>Steps until the board of the joined match is up.</summary>
        public RecordingBoard WaitForBoard()
        {
            player.Cluster.StepUntil(() => player.Boards.Latest != null);
            return player.Boards.Latest!;
        }

        /// <summary>Waits for the end of the match, and leaves it.</summary>
        public MatchEndDigest PlayToEnd()
        {
            player.Cluster.AdvanceUntil(() => !player.HasBoardClient);
            return player.LeaveMatch() ?? throw new InvalidOperationException("The match ended without a digest");
        }

        /// <summary>Gives up from the board's menu, which ends the match for everyone.</summary>
        public void Concede() => player.Do(player.WaitForBoard().Quit!);

        public MatchEndDigest? LeaveMatch() => player.Call<MatchEndDigest?>(done => player.Match.LeaveActiveMatch(done));

        /// <summary>Leaves with a loss, which ends the match for everyone.</summary>
        public MatchEndDigest? ForfeitActiveMatch() => player.Call<MatchEndDigest?>(done => player.Match.ForfeitActiveMatch(done));

        public MatchEndDigest? ForfeitMatch(LobbyId lobbyId) =>
            player.Call<MatchEndDigest?>(done => player.Match.ForfeitMatch(lobbyId.id!, done));

        public FormingLobbyView? FindExistingMatch() => player.Call<FormingLobbyView?>(done => player.User.FindExistingMatch(done));
    }

    extension(TestServer server)
    {
        public IReadOnlyCollection<ActiveMatch> Matches => server.Get(static () => ActiveMatchTable.Instance.Matches);

        /// <summary>All lobbies, from the backend if there is one.</summary>
        public IReadOnlyCollection<Lobby> StoredLobbies
        {
            get
            {
                var owner = server.Cluster.Backend ?? (TestProcess)server;
                return owner.Get(static () => (MockMatchmakingService)NetworkServices.Instance.MatchmakingService!).Lobbies;
            }
        }
    }

    private static void Require(bool hasSucceeded, string step)
    {
        if (!hasSucceeded)
            throw new InvalidOperationException($"{step} failed");
    }
}
