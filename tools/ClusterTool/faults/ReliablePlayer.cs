/// <summary>Takes a logged-in client through one casual match, without the random actions of a <see cref="RandomPlayer"/>.</summary>
internal sealed class ReliablePlayer : Component
{
    /// <summary>The player then concedes, so that a slow match does not hold up the run.</summary>
    private const float MaxMatchSeconds = 10;

    private const LobbyType Type = LobbyType.Matchmade;

    /// <summary>The match that was played and paid. Null until then.</summary>
    public string? FinishedLobbyId { get; private set; }

    /// <summary>What the player waits for, for the report of a failure.</summary>
    public string Step { get; private set; } = "";

    private static bool IsOnline => Client.User is { IsOnline: true };

    protected override void OnStarted() => Run(Live());

    private IEnumerator<Wait?> Live()
    {
        // An attempt that fails at any step simply ends its coroutine, and the loop begins again
        // with a login. Only Play sets FinishedLobbyId, which ends the loop.
        while (FinishedLobbyId is null)
        {
            Step = "login";
            yield return new WaitForCallback<LoginResultCode>(done => Client.Instance.Login(null, done));
            yield return Wait.RealSeconds(1);
            if (IsOnline)
                yield return Run(TryMatch(Client.User!.OnlineUser!.Object));
        }
    }

    private IEnumerator<Wait?> TryMatch(SceneObject entity)
    {
        Step = "search";
        var lobbies = entity.Get<LobbyManagerClient>()!;
        // A view of an earlier lobby may still be there, so the new search is recognised by a
        // change from it and not by the mere presence of a view.
        var previousView = lobbies.GetFormationView(Type);
        var isRefused = false;
        lobbies.FormMatchmakingLobby(MatchmakingType.Casual, MatchmadeLobbyFormer.PlayersPerMatch, () => isRefused = true);
        yield return Wait.Until(() => !IsOnline || isRefused || lobbies.GetFormationView(Type) != previousView);
        yield return WaitWhile(FormingLobbyStatus.Forming);
        if (!IsOnline || isRefused)
            yield break;

        Step = "decks";
        // The player reports ready only in the callback of the deck choice, so the two cannot
        // arrive in the wrong order.
        lobbies.SetPlayerDeck(Type, PlayerMatchExt.DefaultDeckId, _ => lobbies.SetPlayerReady(Type));
        yield return WaitWhile(FormingLobbyStatus.WaitingDecks);
        if (IsOnline && lobbies.GetFormationView(Type) is { Status: FormingLobbyStatus.Started, lobbyId: { } lobbyId })
            yield return Run(Play(entity, lobbyId));

        // A lost connection or a view that has gone also ends the wait, so the callers check
        // afterwards what they have got.
        Wait WaitWhile(FormingLobbyStatus status) => Wait.Until(() => !IsOnline || lobbies.GetFormationView(Type)?.Status != status);
    }

    private IEnumerator<Wait?> Play(SceneObject entity, string lobbyId)
    {
        Step = "join";
        var match = entity.Get<ActiveMatchPlayerClient>()!;
        var joined = new WaitForCallback<bool>(done => match.JoinMatch(lobbyId, done));
        yield return joined;
        if (!joined.Result)
            yield break;

        Step = "match";
        var boards = World.Get<HeadlessBoards>();
        var deadline = Clock.RealTime + MaxMatchSeconds;
        // Conceding needs a board, so even after the deadline the wait goes on until there is one
        // or the match ends by itself.
        yield return Wait.Until(() => HasEnded() || (Clock.RealTime > deadline && boards.Latest != null));
        if (!HasEnded())
            boards.Latest!.Quit!();
        yield return Wait.Until(HasEnded);
        // HasEnded is also true for a player who went offline, and then there is no result to
        // fetch.
        if (!IsOnline)
            yield break;

        Step = "result";
        var left = new WaitForCallback<MatchEndDigest?>(match.LeaveActiveMatch);
        yield return left;
        // Stays null if no digest or lobby came back, and Live then plays another match.
        FinishedLobbyId = left.Result?.lobbyId?.id;

        bool HasEnded() => !IsOnline || entity.Get<BoardClient>() == null;
    }
}
