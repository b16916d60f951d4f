/// <summary>Relays one seat's emotes and touches to the people at the other seats. They change nothing in the match.</summary>
public static class InGameMessaging
{
    public static void SendEmoteMessage(ActiveMatch? match, int sourceControllerId, EmoteType emote) =>
        BroadcastGameInteractionMessage(match, sourceControllerId, receiver => receiver.OnEmoteReceived(sourceControllerId, emote));

    public static void SendHeroInteraction(ActiveMatch? match, int sourceControllerId, int heroIndex) =>
        BroadcastGameInteractionMessage(
            match,
            sourceControllerId,
            receiver => receiver.OnHeroInteractionReceived(sourceControllerId, heroIndex)
        );

    public static void SendBuffInteraction(ActiveMatch? match, int sourceControllerId, int buffPlayerIndex, int runtimeId, int assetId) =>
        BroadcastGameInteractionMessage(
            match,
            sourceControllerId,
            receiver => receiver.OnBuffInteractionReceived(sourceControllerId, buffPlayerIndex, runtimeId, assetId)
        );

    public static void SendCardInteraction(ActiveMatch? match, int sourceControllerId) =>
        BroadcastGameInteractionMessage(match, sourceControllerId, receiver => receiver.OnCardInteractionReceived(sourceControllerId));

    private static void BroadcastGameInteractionMessage(ActiveMatch? match, int sourceControllerId, Action<InGameInteractionServer> send)
    {
        if (match?.Board == null)
            return;
        foreach (var seat in match.Board.Board.Controllers.OfType<ServerController>())
        {
            if (seat != null && seat.ID != sourceControllerId && seat.Object.Get<InGameInteractionServer>() is { } receiver)
                send(receiver);
        }
    }
}
