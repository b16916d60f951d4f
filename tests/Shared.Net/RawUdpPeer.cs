using System.Net;
using LiteNetLib;
using LiteNetLib.Layers;
using LiteNetLib.Utils;

/// <summary>
/// A UDP client without any of our protocol code, and without threads: nothing happens between calls of <see cref="Update"/>.
/// Any address in 127.0.0.0/8 is local, so peers can appear to come from different machines.
/// </summary>
public sealed class RawUdpPeer : IDisposable
{
    public const byte GameChannel = 0;
    public const byte LoginChannel = 1;

    private readonly NetManager manager;
    private readonly int serverPort;
    private NetPeer? link;

    /// <param name="layer">Sees and changes every datagram.</param>
    public RawUdpPeer(string localAddress, int serverPort, PacketLayerBase? layer = null)
    {
        this.serverPort = serverPort;
        var events = new EventBasedNetListener();
        events.NetworkReceiveEvent += (_, packet, _, _) =>
        {
            Received?.Invoke(packet.GetRemainingBytesSpan());
            packet.Recycle();
        };
        manager = new NetManager(events, layer)
        {
            IPv6Enabled = false,
            ChannelsCount = 2,
            DisconnectTimeout = 60_000,
            PingInterval = 2000,
            MaxConnectAttempts = 120,
            PacketPoolSize = 16, // there may be thousands of peers
            MtuOverride = UdpTransport.Mtu,
        };
        manager.StartInManualMode(IPAddress.Parse(localAddress), IPAddress.IPv6Any, 0);
    }

    public event Action<ReadOnlySpan<byte>>? Received;

    public bool IsConnected => link?.ConnectionState == ConnectionState.Connected;

    /// <summary>Whether the peer is neither connected nor trying to connect.</summary>
    public bool IsClosed => link?.ConnectionState is null or ConnectionState.Disconnected;

    /// <summary>Packets on the game channel that wait for the send window.</summary>
    public int Backlog => link?.GetPacketsCountInReliableQueue(GameChannel, ordered: true) ?? 0;

    public void Connect()
    {
        var greeting = new NetDataWriter();
        greeting.Put(UdpTransport.ProtocolVersion);
        link = manager.Connect(new IPEndPoint(IPAddress.Loopback, serverPort), greeting);
    }

    public void Send(ReadOnlySpan<byte> packet, byte channel = GameChannel) => link?.Send(packet, channel, DeliveryMethod.ReliableOrdered);

    /// <summary>Sends outside the reliable channels, which no real client does.</summary>
    public void SendUnreliably(ReadOnlySpan<byte> packet) => link?.Send(packet, DeliveryMethod.Unreliable);

    /// <summary>Receives what has arrived and sends what is queued.</summary>
    public void Update(double elapsedSeconds)
    {
        manager.PollEvents();
        manager.ManualUpdate((float)(elapsedSeconds * 1000));
    }

    public void Dispose() => manager.Stop();
}
