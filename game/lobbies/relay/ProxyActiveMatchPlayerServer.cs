using Tarvel.Infrastructure;
using static RemoteActiveMatchTableMessageType;

/// <summary>Stands in for a player of another server on the host of their match. It knows what their join request said.</summary>
public sealed class ProxyActiveMatchPlayerServer : IActiveMatchPlayerServer
{
    private MatchTableRequest request = null!;
    private LobbyId? lobbyId;

    public override LobbyId? ActiveLobbyId => lobbyId;

    public override ProfileId ProfileId => ProfileId.ForUser(request.UserId);

    public static void SendLeftMatchNotification(bool isForced, MatchLeaveData? data, MatchTableRequest request) =>
        new MatchTableReply(LeftMatchNotification, request.UserId) { IsForced = isForced, LeaveData = data }.PublishTo(
            request.ReplyAddress
        );

    /// <summary>Answers a leave request.</summary>
    public static void LeftMatchRequested(MatchLeaveData? data, MatchTableRequest request) =>
        SendLeftMatchNotification(isForced: false, data, request);

    public void Initialise(MatchTableRequest joinRequest) => request = joinRequest;

    public void SetActiveMatchLobbyId(LobbyId activeLobbyId) => lobbyId = activeLobbyId;

    public override Playmat? GetPlaymat(string deckId) =>
        PayoutCatalog.Instance.TryGetPayoutAsset(request.PlaymatId, out Playmat? playmat) ? playmat : null;

    public override CardBack? GetCardBack(string deckId) =>
        PayoutCatalog.Instance.TryGetPayoutAsset(request.CardBackId, out CardBack? cardBack) ? cardBack : null;

    public override bool TryGetOrderLevel(Order order, out int level) => request.OrderLevels.TryGetValue(order, out level);

    public override void UnstartedActiveMatchCancelled()
    {
        new MatchTableReply(MatchCancelledNotification, request.UserId).PublishTo(request.ReplyAddress);
        ActiveMatchTable.Instance.DestroyProxyUser(request.UserId);
    }

    public override void LeftMatchForced(MatchLeaveData data)
    {
        SendLeftMatchNotification(isForced: true, data, request);
        ActiveMatchTable.Instance.DestroyProxyUser(request.UserId);
    }
}
