using CardData;

/// <summary>
/// A client that searches, cancels, accepts, declines, plays, forfeits and drops out at random, with the game's own calls.
/// Add it to a headless client's world.
/// </summary>
/// <param name="count">Takes the name of each thing that the player does.</param>
public sealed class RandomPlayer(Action<string> count) : Component
{
    private const string Deck = PlayerMatchExt.DefaultDeckId;

    private string? lastMatchmadeLobbyId;

    /// <summary>The longest rest between two matches.</summary>
    public float MaxRestSeconds { get; init; } = 10;

    /// <summary>The longest time for which an impatient player stays in a match.</summary>
    public float MaxImpatientMatchSeconds { get; init; } = 120;

    /// <summary>The longest time for which the others stay.</summary>
    public double MaxMatchSeconds { get; init; } = double.PositiveInfinity;

    /// <summary>The longest wait before a login.</summary>
    public float MaxOfflineSeconds { get; init; } = 20;

    /// <summary>The longest time for which a patient player searches before cancelling.</summary>
    public float MaxSearchSeconds { get; init; } = 150;

    /// <summary>Makes the player finish what they are doing, collect any open result and stay logged in.</summary>
    public bool ShouldStop { get; set; }

    public bool HasStopped { get; private set; }

    public bool IsResting { get; private set; }

    /// <summary>What the player began last, for the report of one who is stuck.</summary>
    public string Activity { get; private set; } = "resting";

    private static bool IsOnline => Client.Instance is { IsLoggedIn: true, NetworkClient.PlayerNetworkEntity.IsConnected: true };

    private static SceneObject Entity => Client.Instance.NetworkClient!.PlayerNetworkEntity!.Object;

    private static LobbyManagerClient Lobbies => Entity.Get<LobbyManagerClient>()!;

    private static ActiveMatchPlayerClient Match => Entity.Get<ActiveMatchPlayerClient>()!;

    protected override void OnStarted() => Run(Live());

    private IEnumerator<Wait?> Live()
    {
        while (!ShouldStop)
        {
            var restEnd = Clock.RealTime + World.Random.Between(0, MaxRestSeconds);
            IsResting = true;
            yield return Wait.Until(() => ShouldStop || Clock.RealTime >= restEnd);
            IsResting = false;
            yield return Run(LogIn());
            yield return Run(ResolveOpenMatch());
            if (IsOnline && !ShouldStop)
                yield return Run(Chance(0.85) ? Search() : Practise());
            yield return Run(LogIn());
            yield return Run(ResolveOpenMatch());
        }
        do
        {
            yield return Run(LogIn());
            yield return Run(ResolveOpenMatch());
        } while (!IsOnline);
        HasStopped = true;
    }

    private IEnumerator<Wait?> LogIn()
    {
        while (!IsOnline)
        {
            Activity = "logging in";
            yield return Wait.RealSeconds(World.Random.Between(1, MaxOfflineSeconds));
            yield return new WaitForCallback<LoginResultCode>(done => Client.Instance.Login(null, done));
            yield return null;
        }
    }

    /// <summary>Rejoins or forfeits an open match. A casual or ranked one may be ignored, because the next join settles it.</summary>
    private IEnumerator<Wait?> ResolveOpenMatch()
    {
        while (IsOnline)
        {
            Activity = "settling an open match";
            var found = new WaitForCallback<FormingLobbyView?>(Entity.Get<OnlineUserClient>()!.FindExistingMatch);
            yield return found;
            if (!IsOnline || found.Result is not { lobbyId: { } lobbyId } view) // The connection can end right after the answer.
                yield break;
            if (!ShouldStop && lobbyId == lastMatchmadeLobbyId && Chance(0.3, "open matches ignored"))
                yield break;
            if (view.isJoinable && Chance(0.7, "rejoins"))
                yield return Run(Play(lobbyId));
            else
                yield return new WaitForCallback<MatchEndDigest?>(done => Match.ForfeitMatch(lobbyId, done));
        }
    }

    private IEnumerator<Wait?> Search()
    {
        var type = Chance(0.5) ? MatchmakingType.Casual : MatchmakingType.Ranked;
        count($"{type} searches".ToLowerInvariant());
        var previousView = Lobbies.GetFormationView(LobbyType.Matchmade);
        Lobbies.FormMatchmakingLobby(type, MatchmadeLobbyFormer.PlayersPerMatch, () => count("searches refused"));
        yield return Run(FollowLobby(LobbyType.Matchmade, previousView));
    }

    private IEnumerator<Wait?> Practise()
    {
        count("practice lobbies");
        var previousView = Lobbies.GetFormationView(LobbyType.Private);
        var order = World.Random.GetItems([Order.Astral, Order.Storm, Order.Tech], length: 1)[0];
        Lobbies.FormPrivateAIStarterLobby(order, Deck, static _ => { });
        yield return Run(FollowLobby(LobbyType.Private, previousView));
    }

    /// <summary>Stays with a lobby until it has ended, and plays its match if there is one.</summary>
    /// <param name="previousView">The view of the last formation, which the client holds until the new one arrives.</param>
    private IEnumerator<Wait?> FollowLobby(LobbyType type, FormingLobbyView? previousView)
    {
        Activity = $"forming a {type} lobby";
        var searchSeconds = Chance(0.15) ? World.Random.Between(0, 8) : MaxSearchSeconds;
        var deadline = Clock.RealTime + searchSeconds;
        var accepts = Chance(0.93);
        var hasAnswered = false;
        while (IsOnline)
        {
            var view = Lobbies.GetFormationView(type);
            if (view != previousView && !view!.Status.IsForming())
                break;
            if (Clock.RealTime > deadline && view != previousView)
            {
                deadline = Clock.RealTime + MaxSearchSeconds;
                if (DropOut(chance: 0.3))
                    yield break;
                count("cancels");
                Lobbies.CancelFormation(type);
            }
            else if (!hasAnswered && view != previousView && view is { playerLimit: > 0, FreeSlots: 0 })
            {
                hasAnswered = true;
                Answer(type, accepts);
            }
            yield return null;
        }

        var isStarted = IsOnline && Lobbies.GetFormationView(type)!.Status == FormingLobbyStatus.Started;
        if (!isStarted || DropOut(chance: 0.02) || Chance(0.02, "matches not joined"))
            yield break;
        var lobbyId = Lobbies.GetFormationView(type)!.lobbyId!;
        if (type == LobbyType.Matchmade)
            lastMatchmadeLobbyId = lobbyId;
        yield return Run(Play(lobbyId));
    }

    private void Answer(LobbyType type, bool accepts)
    {
        if (!accepts)
        {
            if (Chance(0.7, "lobbies declined"))
                Lobbies.CancelFormation(type);
            return;
        }
        if (type.HasDelayedDeckSelection())
            Lobbies.SetPlayerDeck(type, Deck, _ => Lobbies.SetPlayerReady(type));
        else
            Lobbies.SetPlayerReady(type);
    }

    private IEnumerator<Wait?> Play(string lobbyId)
    {
        Activity = $"playing {lobbyId}";
        var joined = new WaitForCallback<bool>(done => Match.JoinMatch(lobbyId, done));
        yield return joined;
        if (!joined.Result)
            yield break;

        var deadline = Clock.RealTime + (Chance(0.2) ? MaxMatchSeconds : World.Random.Between(0, MaxImpatientMatchSeconds));
        yield return Wait.Until(() => HasMatchEnded() || Clock.RealTime > deadline);
        var board = World.Get<HeadlessBoards>().Latest;
        if (!HasMatchEnded() && board != null && Chance(0.4, "concessions"))
        {
            board.Quit!();
            yield return Wait.Until(HasMatchEnded);
        }
        if (!IsOnline || DropOut(chance: HasMatchEnded() ? 0.05 : 0.4))
            yield break;

        var forfeits = !HasMatchEnded() && Chance(0.5, "forfeits");
        var left = new WaitForCallback<MatchEndDigest?>(forfeits ? Match.ForfeitActiveMatch : Match.LeaveActiveMatch);
        yield return left;
        if (left.Result is not null && IsOnline && !ShouldStop)
            yield return Run(ConsiderRematch(lobbyId));
    }

    private IEnumerator<Wait?> ConsiderRematch(LobbyId previousLobbyId)
    {
        Activity = "considering a rematch";
        var previousView = Lobbies.GetFormationView(LobbyType.Private);
        yield return Wait.RealSeconds(World.Random.Between(0, 5));
        if (IsOnline && Chance(0.5, "rematch offers"))
        {
            Match.OfferRematch(previousLobbyId);
            yield return Wait.RealSeconds(World.Random.Between(0, 15));
        }
        if (!IsOnline)
            yield break;

        // The server ignores this if the rematch has started. A second round trip shows whether it has.
        Match.DeclineRematch(previousLobbyId);
        yield return new WaitForCallback<bool>(done => Lobbies.CanFormOrJoinLobby(LobbyType.Private, done));
        yield return Wait.RealSeconds(1);
        if (IsOnline && Lobbies.GetFormationView(LobbyType.Private) != previousView)
            yield return Run(FollowLobby(LobbyType.Private, previousView));
    }

    private static bool HasMatchEnded() => !IsOnline || Entity.Get<BoardClient>() == null;

    private bool DropOut(double chance)
    {
        if (!Chance(chance, "drop-outs"))
            return false;
        Entity.Get<OnlineUserClient>()!.Logout();
        return true;
    }

    private bool Chance(double chance, string? countAs = null)
    {
        var happens = World.Random.NextDouble() < chance;
        if (happens && countAs is not null)
            count(countAs);
        return happens;
    }
}
