using Tarvel.Infrastructure;

/// <content>
/// The step from a ready lobby to its match. The server of the lobby's first person creates the match and writes that into
/// the lobby. Every former succeeds when it sees that write.
/// </content>
public abstract partial class LobbyFormer
{
    /// <summary>Frees the players if the server that was to create the match has died.</summary>
    private const double HandOffTimeoutSeconds = 30;

    private const int MaxAnnounceAttempts = 3;
    private const float AnnounceRetrySeconds = 1;

    private bool isHandingOff;
    private bool hasCreatedMatch;

    private IEnumerator<Wait?> HandOff(Lobby lobby)
    {
        isHandingOff = true;
        lobby.IsLeavable = false;
        var deadline = RealTime + HandOffTimeoutSeconds;

        var firstPerson = lobby.PlayersInLobby.FirstOrDefault(static player => player.profileId != ProfileId.InvalidId);
        if (firstPerson?.profileId == ProfileId)
        {
            if (!ActiveMatchTable.Instance.HasRoomForMatch())
            {
                FailLobbyFormation(LobbyFormationFailReason.CannotContinueFormation);
                yield break;
            }
            logger.Log($"Creating match {lobby.LobbyId} of matchmaking type {GetMatchmakingType()} and lobby type {lobby.Type}");
            hasCreatedMatch = true;
            ActiveMatchTable.Instance.CreateMatch(lobby, GetMatchmakingType(), _ => UserServer.Run(AnnounceMatch(lobby.LobbyId)));
        }

        yield return Wait.Until(() => formationComplete || RealTime > deadline);
        if (!formationComplete)
            FailLobbyFormation(LobbyFormationFailReason.CannotContinueFormation);
    }

    private IEnumerator<Wait?> AnnounceMatch(LobbyId lobbyId)
    {
        var data = new Dictionary<string, object?>
        {
            [LobbyExt.ServerInstanceIdKey] = ActiveMatchTableProvider.OwnInstanceId,
            [LobbyExt.MatchStartedKey] = true,
        };
        if (NetworkServices.Instance.LocalRabbitMQCluster is { } broker)
            data[LobbyExt.ServerLocationKey] = broker.Connection.Name;

        for (var attempt = 0; attempt < MaxAnnounceAttempts; attempt++)
        {
            // A write that succeeds updates the lobby before it calls back, which completes the formation.
            yield return new WaitForCallback<bool>(done => Service.SetLobbyData(lobbyId, data, done));
            if (!formationComplete)
                yield return Wait.RealSeconds(AnnounceRetrySeconds);
            if (formationComplete)
                yield break;
        }
        FailLobbyFormation(LobbyFormationFailReason.CannotContinueFormation);
    }

    private void AbandonHandOff(Lobby? lobby)
    {
        if (lobby is null)
            return;
        lobby.IsLeavable = true;
        if (hasCreatedMatch)
            ActiveMatchTable.Instance.CancelUnstartedMatch(lobby.LobbyId);
    }
}
