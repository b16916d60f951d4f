namespace Tarvel;

/// <content>Typed messages, beside the calls by name.</content>
public partial class NetworkEntity
{
    private readonly Dictionary<int, Action<NetworkMessage>> messageHandlers = [];
    private readonly Dictionary<int, Action<NetworkMessage>> callbacks = [];

    public void SendNotification(MessageBody msgBody)
    {
        if (MayCall("NetworkEntity: Tried to send notification"))
            Send(msgBody);
    }

    public void SendRequest<T>(MessageBody msgBody, Action<T> onReply)
        where T : MessageBody, new()
    {
        if (MayCall("Tried to send request") && Send(msgBody) is not -1 and var msgSeqId)
            callbacks.Add(msgSeqId, message => onReply(message.ReadMessage<T>()));
    }

    public void RegisterMessageHandler<T>(Action<T> msgHandler)
        where T : MessageBody, new() => messageHandlers.Add(MessageBody.GetMessageId<T>(), message => msgHandler(message.ReadMessage<T>()));

    public void RouteMessage(NetworkMessage message)
    {
        if (message.IsReply)
        {
            if (callbacks.Remove(message.MsgTypeId, out var callback))
                callback(message);
            else if (CountBadMessage())
                logger.LogError($"Missing handler for incoming reply with type {message.MsgTypeId}");
        }
        else if (messageHandlers.TryGetValue(message.MsgTypeId, out var handler))
            handler(message);
        else if (CountBadMessage())
            logger.LogError($"Missing handler for incoming message with type {message.MsgTypeId}");
    }

    private int Send(MessageBody msgBody)
    {
        if (Connection is not { } connection)
            return -1;
        var msgSeqId = connection.SendNetworkMessage(msgBody);
        if (msgSeqId == -1)
            connection.Disconnect(DisconnectReason.OUTGOING_QUEUE_FULL);
        return msgSeqId;
    }
}
