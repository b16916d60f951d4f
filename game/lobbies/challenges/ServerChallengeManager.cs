using Newtonsoft.Json.Linq;
using Tarvel.Infrastructure;

/// <summary>
/// Carries a player's challenges. The two players' managers exchange presence messages, so they may be on different servers. Its
/// client half is <see cref="ClientChallengeManager"/>.
/// </summary>
/// <remarks>
/// The challenger forms a lobby and invites friends. The first who accepts joins it with a deck. The challenger then confirms with
/// a deck of their own, and the match starts.
/// </remarks>
[NetworkSyncId("ChallengeManager")]
[NetworkSyncTarget(NetworkSyncTarget.Owner)]
public sealed partial class ServerChallengeManager : NetworkBehaviour
{
    private const int MessageVersion = 1;

    private static readonly MessageKind Invitation = new("challenge", "challengedBy", "challengedByPuid");
    private static readonly MessageKind Decline = new("challengeDecline", "challengeDeclinedBy", "challengeDeclinedByPuid");
    private static readonly MessageKind Cancellation = new("challengeCancel", "challengeCancelledBy", "challengeCancelledByPuid");

    private readonly SyncDictionary<string, ChallengeServer> pendingChallengesOut = new(isServer: true);
    private readonly SyncDictionary<string, ChallengeServer> pendingChallengesIn = new(isServer: true);

    [AutoWired]
    private readonly OnlineUserServer onlineUser = null!;

    [AutoWired]
    private readonly LobbyManagerServer lobbyManager = null!;

    [AutoWired]
    private readonly HostedEntityPresence presence = null!;

    [AutoWired]
    private readonly SessionComponent sessionComponent = null!;

    private string ProfileGroup => sessionComponent.profileId.group!;

    private LobbyId? FormingLobbyId => lobbyManager.GetFormingLobbyId(LobbyType.Challenge);

    protected override void OnStarted()
    {
        presence.AddMessageHandler(Invitation.Type, MessageVersion, HandleInvitation);
        presence.AddMessageHandler(Decline.Type, MessageVersion, HandleDecline);
        presence.AddMessageHandler(Cancellation.Type, MessageVersion, HandleCancellation);
        lobbyManager.OnSucceedFormLobby += HandleLobbyFormed;
        friendList.OnPlayerBlocked += EndChallengesWith;
    }

    protected override void OnDisabled()
    {
        DeclineAllIncomingChallenges();
        CancelAllOutgoingChallenges(tidyLobby: false);
    }

    private void EndChallengesWith(PlayerReferenceServer blockedPlayer)
    {
        if (blockedPlayer.Puid is not { } puid)
            return;
        DeclineChallengeIn(puid, offlineChallenge: false);
        CancelChallengeOut(puid);
        LeaveLobbyOf(puid);
    }

    private JObject CreatePayload(MessageKind kind) =>
        new() { [kind.NameKey] = onlineUser.DisplayName?.ToJsonObject(), [kind.PuidKey] = onlineUser.Puid };

    /// <summary>Tells the other player's manager that a challenge is over.</summary>
    private void SendMessage(ChallengeServer challenge, MessageKind kind)
    {
        if (PresenceNotifier.IsRunning && challenge.Presence is not { IsOnline: false })
            SendMessage(challenge.Id, kind);
    }

    private void SendMessage(string entryId, MessageKind kind) =>
        RemoteEntityPresence.SendMessage(ProfileGroup, entryId, kind.Type, MessageVersion, CreatePayload(kind), static (_, _) => { });

    private void AddChallenge(SyncDictionary<string, ChallengeServer> challenges, ChallengeServer challenge)
    {
        challenges.Add(challenge.Puid, challenge);
        PresenceNotifier.Instance.SubscribeForPresenceUpdates(ProfileGroup, [challenge.Id], challenge.HandlePresenceUpdated);

        // Not before the client has seen both challenges, because it accepts a mutual one without asking.
        AfterNextSync(() => EndMutualChallenge(challenge.Puid));
    }

    /// <summary>
    /// Keeps one of two challenges that have crossed, and cancels the other. If both could be accepted, each acceptance would cancel the
    /// other's lobby.
    /// </summary>
    private void EndMutualChallenge(string puid)
    {
        if (pendingChallengesIn.TryGetValue(puid, out var theirs) && theirs.IsKeptIfMutual(onlineUser.Puid))
            CancelChallengeOut(puid);
    }

    private void RemoveChallenge(SyncDictionary<string, ChallengeServer> challenges, string puid)
    {
        if (!challenges.TryGetValue(puid, out var challenge))
            return;
        challenges.Remove(puid);
        if (PresenceNotifier.IsRunning)
            PresenceNotifier.Instance.UnsubscribeForPresenceUpdates(ProfileGroup, [challenge.Id], challenge.HandlePresenceUpdated);
    }

    /// <summary>The type of a presence message, and the keys under which it names its sender.</summary>
    private sealed record MessageKind(string Type, string NameKey, string PuidKey);
}
