using Newtonsoft.Json;
using Tarvel.Infrastructure;
using static RemoteActiveMatchTableMessageType;

/// <summary>
/// A host's message to a home server about one of its players: a reply to a <see cref="MatchTableRequest"/>, or a
/// notification.
/// </summary>
public sealed record MatchTableReply(RemoteActiveMatchTableMessageType Type, string UserId)
{
    /// <summary>For a join: the lobby of the match, or null if the join was refused.</summary>
    public Lobby? Lobby { get; init; }

    /// <summary>For a leave: true if the player did not ask for it.</summary>
    public bool IsForced { get; init; }

    /// <summary>For a leave: null if the player was not in the match.</summary>
    public MatchLeaveData? LeaveData { get; init; }

    /// <summary>Reads the message after its first byte. Throws if it is malformed.</summary>
    public static MatchTableReply Read(byte type, NetworkReader reader) =>
        (RemoteActiveMatchTableMessageType)type switch
        {
            JoinMatchReply => new(JoinMatchReply, reader.ReadString())
            {
                Lobby = reader.ReadBoolean() ? Lobby.FromJObject(Json.ParseObject(reader.ReadString())) : null,
            },
            LeftMatchNotification => new(LeftMatchNotification, reader.ReadString())
            {
                IsForced = reader.ReadBoolean(),
                LeaveData = reader.ReadBoolean() ? ParseLeaveData(reader.ReadString()) : null,
            },
            MatchCancelledNotification => new(MatchCancelledNotification, reader.ReadString()),
            _ => throw BrokerMailbox.InvalidType(type),
        };

    public void PublishTo(BrokerAddress address)
    {
        using var writer = PooledNetworkWriter.Get();
        writer.Write((byte)Type);
        writer.Write(UserId);
        if (Type == JoinMatchReply)
        {
            WriteOptional(writer, Lobby?.ToJObject().ToString(Formatting.None));
        }
        else if (Type == LeftMatchNotification)
        {
            writer.Write(IsForced);
            WriteOptional(writer, LeaveData is null ? null : ToJson(LeaveData));
        }
        address.Publish(writer);
    }

    private static void WriteOptional(NetworkWriter writer, string? text)
    {
        writer.Write(text is not null);
        if (text is not null)
            writer.Write(text);
    }

    private static string ToJson(MatchLeaveData data)
    {
        var json = new SimpleJsonWriter();
        json.AddObject(data.WriteJson);
        return json.ToJson();
    }

    private static MatchLeaveData ParseLeaveData(string json)
    {
        var data = new MatchLeaveData();
        data.ReadJson(new SimpleJsonReader(json));
        return data;
    }
}
