using Tarvel.Infrastructure;

/// <summary>Joins a lobby that a search has found. A routine yields it to wait for the answer.</summary>
public sealed class JoinMatchmadeLobby : PolledWait
{
    private bool isDone;

    /// <param name="joinCancelled">Asked when the join has succeeded. If it returns true, the player leaves again.</param>
    public JoinMatchmadeLobby(
        LobbyId lobbyId,
        ProfileId profileId,
        DisplayName displayName,
        Dictionary<string, object?> playerMetaData,
        Func<bool> joinCancelled
    )
    {
        var service = NetworkServices.Instance.MatchmakingService!;
        service.JoinLobby(lobbyId, profileId, displayName, playerMetaData, HandleJoined);

        void HandleJoined(bool hasJoined)
        {
            if (hasJoined && joinCancelled())
                service.LeaveLobby(lobbyId, profileId);
            else if (hasJoined)
                JoinedLobby = service.GetCachedLobby(lobbyId);
            isDone = true;
        }
    }

    /// <summary>Null unless the player is in the lobby.</summary>
    public Lobby? JoinedLobby { get; private set; }

    public override bool IsDone => isDone;
}
