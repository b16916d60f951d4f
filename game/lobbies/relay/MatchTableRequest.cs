using Tarvel.Infrastructure;
using static ActiveMatchTableMessageType;

/// <summary>A home server's request that the host let one of its players into or out of a match.</summary>
/// <param name="LobbyId">Null only if the sender wrote none.</param>
public sealed record MatchTableRequest(
    ActiveMatchTableMessageType Type,
    LobbyId? LobbyId,
    string UserId,
    BrokerAddress ReplyAddress,
    long SenderInstanceId
)
{
    private const int EndOfOrderLevels = -1;

    /// <summary>A payout id. Like the two members below, it belongs to a join only.</summary>
    public string? PlaymatId { get; init; }

    public string? CardBackId { get; init; }

    public SortedDictionary<Order, int> OrderLevels { get; init; } = [];

    /// <summary>Reads the message after its first byte. Throws if it is malformed.</summary>
    public static MatchTableRequest Read(byte type, NetworkReader reader)
    {
        if (!Enum.IsDefined((ActiveMatchTableMessageType)type))
            throw BrokerMailbox.InvalidType(type);
        var request = new MatchTableRequest(
            (ActiveMatchTableMessageType)type,
            LobbyId: reader.ReadNetworkSerialisable<LobbyId>(),
            UserId: reader.ReadString(),
            ReplyAddress: new BrokerAddress(Exchange: reader.ReadString(), RoutingKey: reader.ReadString()),
            SenderInstanceId: reader.ReadInt64()
        );
        if (request.Type == LeaveMatchRequest)
            return request;

        request = request with { PlaymatId = reader.ReadString(), CardBackId = reader.ReadString() };
        while (reader.ReadInt32() is var order and not EndOfOrderLevels)
        {
            if (!Enum.IsDefined((Order)order))
                throw new InvalidDataException($"There is no order {order}");
            request.OrderLevels[(Order)order] = reader.ReadInt32();
        }
        return request;
    }

    public void PublishTo(BrokerAddress address)
    {
        using var writer = PooledNetworkWriter.Get();
        writer.Write((byte)Type);
        writer.Write(LobbyId);
        writer.Write(UserId);
        writer.Write(ReplyAddress.Exchange);
        writer.Write(ReplyAddress.RoutingKey);
        writer.Write(SenderInstanceId);
        if (Type == JoinMatchRequest)
        {
            writer.Write(PlaymatId);
            writer.Write(CardBackId);
            foreach (var (order, level) in OrderLevels)
            {
                writer.Write((int)order);
                writer.Write(level);
            }
            writer.Write(EndOfOrderLevels);
        }
        address.Publish(writer);
    }
}
