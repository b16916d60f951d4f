namespace Tarvel;

public enum QosType
{
    /// <summary>Reliable, ordered delivery of packets of at most 1024 bytes.</summary>
    ReliableSequenced,

    /// <summary>Reliable delivery of larger messages, which the transport fragments itself.</summary>
    ReliableFragmented,
}

/// <summary>How the connections of a host behave.</summary>
public sealed class ConnectionConfig
{
    public const int MaxPacketSize = 1024;
    public const int MaxFragmentedSize = 5000;

    private readonly List<QosType> channels = [];

    public int MaxConnectionAttempts { get; set; } = 10;

    /// <summary>The milliseconds of silence after which a peer is disconnected.</summary>
    public int DisconnectTimeout { get; set; } = 10000;

    /// <summary>The interval between pings, in milliseconds.</summary>
    public int PingTimeout { get; set; } = 500;

    /// <summary>Packets that may wait to leave the host.</summary>
    public int MaxSentMessageQueueSize { get; set; } = 128;

    /// <summary>What each peer may send. Null for a client, which trusts its server.</summary>
    public PeerLimits? Limits { get; set; }

    public IReadOnlyList<QosType> Channels => channels;

    /// <summary>Adds a channel and returns its id.</summary>
    public int AddChannel(QosType type)
    {
        channels.Add(type);
        return channels.Count - 1;
    }

    /// <summary>What every transport checks before it sends.</summary>
    internal NetworkError Check(int channelId, int packetSize)
    {
        if (channelId < 0 || channelId >= channels.Count)
            return NetworkError.WrongChannel;
        var limit = channels[channelId] == QosType.ReliableSequenced ? MaxPacketSize : MaxFragmentedSize;
        return packetSize > limit ? NetworkError.MessageToLong : NetworkError.Ok;
    }
}

/// <summary>Simulated network conditions: delays in milliseconds, and the percentage of packets lost.</summary>
public sealed record SimulatorConfig(int MinOutDelay, int MaxOutDelay, int MinInDelay, int MaxInDelay, float PacketLossPercentage);
