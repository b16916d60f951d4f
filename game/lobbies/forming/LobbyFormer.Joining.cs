using Tarvel.Infrastructure;
using static Tarvel.Infrastructure.Lobby;

/// <content>Creating and joining lobbies, and seating AIs in them. No callback runs after the player has logged out.</content>
public abstract partial class LobbyFormer
{
    private const string AIBaseName = "AI Player";

    /// <summary>Creates a lobby and joins it. Answers null if the formation has failed or was cancelled meanwhile.</summary>
    protected void FormLobby(
        LobbyVisibility visibility,
        int playerLimit,
        Dictionary<string, object?> metaData,
        Dictionary<string, object?> playerMetaData,
        Action<LobbyId?> onCreatedLobby
    )
    {
        logger.Log($"Forming Lobby:\nLobbyVisibility: {visibility}\nPlayerLimit: {playerLimit}\nMetaData: {LobbyExt.Describe(metaData)}");
        LobbyIndex[] indexes = [LobbyIndex.CreateGlobalIndex(LobbyExt.MatchmakingTypeKey, LobbyIndexType.Numeric)];
        Service.CreateLobby(GetLobbyType(), visibility, playerLimit, metaData, indexes, HandleCreated);

        void HandleCreated(bool success, LobbyId? lobbyId)
        {
            if (success && CanContinueFormation())
                JoinLobby(lobbyId!, playerMetaData, hasJoined => onCreatedLobby(hasJoined ? lobbyId : null));
            else
                FailAndAnswer(LobbyFormationFailReason.CreationFail, onCreatedLobby);
        }
    }

    /// <summary>Joins a lobby and makes it the forming lobby.</summary>
    protected void JoinLobby(LobbyId lobbyId, Dictionary<string, object?> playerMetaData, Action<bool> onJoined)
    {
        Service.JoinLobby(lobbyId, ProfileId, DisplayName, playerMetaData, HandleJoined);

        void HandleJoined(bool hasJoined)
        {
            if (hasJoined && CanContinueFormation())
            {
                AssignFormingLobby(Service.GetCachedLobby(lobbyId));
                onJoined(CanContinueFormation());
                return;
            }
            if (hasJoined)
                LeaveLobby(Service.GetCachedLobby(lobbyId));
            FailAndAnswer(LobbyFormationFailReason.JoinLobbyFail, onJoined);
        }
    }

    /// <summary>Creates a lobby for the player and one AI for each deck. Answers when all are seated.</summary>
    protected void FormAILobby(
        IReadOnlyList<IDeck> aiDecks,
        Dictionary<string, object?> metaData,
        Dictionary<string, object?> playerMetaData,
        Action<LobbyId?> onFormedLobby
    )
    {
        FormLobby(LobbyVisibility.AI, aiDecks.Count + 1, metaData, playerMetaData, SeatAIs);

        void SeatAIs(LobbyId? lobbyId)
        {
            if (lobbyId is null)
            {
                onFormedLobby(null);
                return;
            }
            var joins = aiDecks.Select(AsyncAction<bool> (deck) => done => SeatAI(lobbyId, deck, done));
            Async.Instance.ParallelWithResult(
                joins,
                areAllSeated =>
                {
                    if (areAllSeated && (CanContinueFormation() || lobbyView.Status == FormingLobbyStatus.Started))
                        onFormedLobby(lobbyId);
                    else
                        FailAndAnswer(LobbyFormationFailReason.CannotContinueFormation, onFormedLobby);
                }
            );
        }
    }

    /// <summary>
    /// Fails the formation if it is still running, and answers with the default value if the player is still logged in.
    /// </summary>
    protected void FailAndAnswer<T>(LobbyFormationFailReason reason, Action<T?> onComplete)
    {
        if (CanContinueFormation())
            FailLobbyFormation(reason);
        if (CanRespondToRequest())
            onComplete(default);
    }

    private void SeatAI(LobbyId lobbyId, IDeck deck, Action<bool> onSeated)
    {
        if (!CanContinueFormation())
        {
            onSeated(false);
            return;
        }
        var name = DisplayName.CreateRandomSequenceName(AIBaseName);
        Service.JoinLobby(lobbyId, ProfileId.InvalidId, name, LobbyPlayerExt.CreateLobbyPlayerMetaDataForAI(deck), HandleJoined);

        void HandleJoined(bool hasJoined)
        {
            var isAbandoned = lobbyView.Status is FormingLobbyStatus.Cancelled or FormingLobbyStatus.Failed;
            if (!hasJoined && !isAbandoned)
                logger.LogError($"AI failed to join lobby {lobbyId}");
            if (hasJoined && isAbandoned)
                Service.LeaveLobby(lobbyId, ProfileId.InvalidId);
            onSeated(hasJoined);
        }
    }
}
