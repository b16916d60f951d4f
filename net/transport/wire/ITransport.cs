using System.Net;

namespace Tarvel;

/// <summary>The result of a transport operation.</summary>
public enum NetworkError : byte
{
    Ok,
    WrongHost,
    WrongConnection,
    WrongChannel,
    NoResources,
    BadMessage,
    Timeout,
    MessageToLong,
    WrongOperation,
    VersionMismatch,
    CRCMismatch,
    DNSFailure,
    UsageError,

    /// <summary>The server has all the connections that it allows.</summary>
    ServerFull,
}

public enum NetworkEventType
{
    DataEvent,
    ConnectEvent,
    DisconnectEvent,
    Nothing,
}

/// <summary>One thing that happened at a host.</summary>
public readonly record struct NetworkEvent(
    NetworkEventType Type,
    int ConnectionId = -1,
    int ChannelId = -1,
    int Size = 0,
    NetworkError Error = NetworkError.Ok
);

/// <summary>
/// Delivers packets between hosts, reliably and in order, and reports connects and disconnects. It has no callbacks: a host's owner
/// polls its events on the main thread. Sending never blocks.
/// </summary>
public interface ITransport
{
    /// <summary>Opens a host and returns its id, or -1. Port 0 is any free one, no address is every interface.</summary>
    int AddHost(ConnectionConfig config, int maxConnections, int port = 0, string? address = null);

    void RemoveHost(int hostId);

    /// <summary>Returns false once a host's socket has failed.</summary>
    bool IsHostRunning(int hostId);

    /// <summary>
    /// Starts to connect and returns the connection id. A later connect or disconnect event with that id gives the result.
    /// </summary>
    int Connect(int hostId, string address, int port, SimulatorConfig? simulator, out NetworkError error);

    NetworkError Disconnect(int hostId, int connectionId);

    /// <summary>Lifts the stricter <see cref="PeerLimits"/> that apply before a login. Does nothing in a transport without limits.</summary>
    void MarkLoggedIn(int hostId, int connectionId) { }

    (string Address, int Port) GetPeer(int hostId, int connectionId);

    /// <summary>
    /// Copies the packet. One beyond the size of its channel is refused, and so is any for a peer that has fallen far
    /// behind.
    /// </summary>
    NetworkError Send(int hostId, int connectionId, int channelId, ReadOnlySpan<byte> packet);

    /// <summary>
    /// Returns whether the host can queue this many more packets before the next flush. An empty queue takes any
    /// number, or a message larger than the queue could never be sent.
    /// </summary>
    bool HasRoom(int hostId, int packets);

    /// <summary>Sends the queued packets now. A host calls it once, at the end of each frame.</summary>
    void Flush(int hostId);

    /// <summary>
    /// Takes the next event and copies its packet. A packet larger than the buffer gives MessageToLong and waits to be
    /// taken with a larger one.
    /// </summary>
    NetworkEvent Receive(int hostId, Span<byte> buffer);

    /// <summary>Returns the round-trip time in milliseconds, or -1.</summary>
    int GetRoundTripTime(int hostId, int connectionId);

    /// <summary>Returns the seconds since the peer's last packet, pings included, or 0 for an unknown connection.</summary>
    double GetSilentSeconds(int hostId, int connectionId);
}

/// <summary>The world's transport: UDP, unless a test puts another in place.</summary>
public sealed class NetworkTransport
{
    public ITransport Wire { get; set; } = new UdpTransport();

    /// <summary>Returns the addresses of a host name. Runs on any thread.</summary>
    public Func<string, IPAddress[]> LookUp { get; set; } = Dns.GetHostAddresses;
}
