using System.Net;
using System.Net.Sockets;
using LiteNetLib;
using LiteNetLib.Utils;
using Reason = LiteNetLib.DisconnectReason;

namespace Tarvel;

/// <summary>UDP. The library's threads resend and answer pings, so a slow frame loses no connection.</summary>
public sealed class UdpTransport : ITransport
{
    // Peers with another number speak another protocol.
    public const int ProtocolVersion = 1;

    // With its headers a full packet is one datagram.
    public const int Mtu = ConnectionConfig.MaxPacketSize + 64;

    public const int PoolSize = 10000;

    // The frames set the library's beat for half a second after each packet, while there may be something to answer or
    // to send again. Between them it beats by itself, slowly: each beat looks at every connection.
    private const int FlushesAfterTraffic = 30;
    private const int BeatWhenIdle = 200;

    // Milliseconds added to twice the way there and back. Before the first ping that is unknown, and on a long way every
    // packet of a player's first state would be sent four times.
    private const int ResendDelay = 25;
    private const int ResendDelayAtFirst = 200;

    // A peer that is so many packets behind does not keep up: some 2 MB.
    private const int MaxBacklog = 2048;

    private readonly Dictionary<int, Host> hosts = [];
    private int lastHostId = -1;

    public int AddHost(ConnectionConfig config, int maxConnections, int port = 0, string? address = null)
    {
        var host = new Host(config, maxConnections);
        if (!host.Start(port, address))
            return -1;
        hosts.Add(++lastHostId, host);
        return lastHostId;
    }

    public void RemoveHost(int hostId)
    {
        if (hosts.Remove(hostId, out var host))
            host.Stop();
    }

    public bool IsHostRunning(int hostId) => hosts.TryGetValue(hostId, out var host) && host.Manager.IsRunning;

    /// <summary>The port that a host got.</summary>
    public int GetPort(int hostId) => hosts[hostId].Manager.LocalPort;

    public int Connect(int hostId, string address, int port, SimulatorConfig? simulator, out NetworkError error)
    {
        error = NetworkError.WrongHost;
        return hosts.TryGetValue(hostId, out var host) ? host.Connect(address, port, simulator, out error) : -1;
    }

    public NetworkError Disconnect(int hostId, int connectionId)
    {
        if (!hosts.TryGetValue(hostId, out var host))
            return NetworkError.WrongHost;
        if (!host.Peers.Remove(connectionId, out var peer))
            return NetworkError.WrongConnection;
        peer.Disconnect();
        return NetworkError.Ok;
    }

    public (string Address, int Port) GetPeer(int hostId, int connectionId) =>
        hosts.TryGetValue(hostId, out var host) && host.Peers.TryGetValue(connectionId, out var peer)
            ? (peer.Address.ToString(), peer.Port)
            : ("", 0);

    public NetworkError Send(int hostId, int connectionId, int channelId, ReadOnlySpan<byte> packet)
    {
        if (!hosts.TryGetValue(hostId, out var host))
            return NetworkError.WrongHost;
        if (!host.Peers.TryGetValue(connectionId, out var peer))
            return NetworkError.WrongConnection;
        if (host.Config.Check(channelId, packet.Length) is not NetworkError.Ok and var error)
            return error;
        if (peer.GetPacketsCountInReliableQueue((byte)channelId, ordered: true) > MaxBacklog)
            return NetworkError.NoResources;
        peer.Send(packet, (byte)channelId, DeliveryMethod.ReliableOrdered);
        host.Unsent++;
        return NetworkError.Ok;
    }

    // What waits for the answers of a slow peer does not count: it would keep everyone else from sending.
    public bool HasRoom(int hostId, int packets) =>
        hosts.TryGetValue(hostId, out var host) && (host.Unsent == 0 || host.Unsent + packets <= host.Config.MaxSentMessageQueueSize);

    public void Flush(int hostId)
    {
        if (!hosts.TryGetValue(hostId, out var host))
            return;
        if (host.Unsent > 0)
            host.FlushesToCome = FlushesAfterTraffic;
        host.Unsent = 0;
        if (host.FlushesToCome == 0)
            return;
        host.FlushesToCome--;
        host.Manager.TriggerUpdate();
    }

    public NetworkEvent Receive(int hostId, Span<byte> buffer) =>
        hosts.TryGetValue(hostId, out var host) ? host.Receive(buffer) : new NetworkEvent(NetworkEventType.Nothing);

    public int GetRoundTripTime(int hostId, int connectionId) =>
        hosts.TryGetValue(hostId, out var host) && host.Peers.TryGetValue(connectionId, out var peer) ? peer.RoundTripTime : -1;

    private sealed class Host : INetEventListener
    {
        private readonly Queue<(NetworkEvent Event, NetPacketReader? Packet)> events = new();
        private readonly List<UdpRelay> relays = [];
        private readonly int maxConnections;
        private bool hasFixedPort;
        private int lastConnectionId;

        public Host(ConnectionConfig config, int maxConnections)
        {
            Config = config;
            this.maxConnections = maxConnections;
            Manager = new NetManager(this)
            {
                ChannelsCount = (byte)config.Channels.Count,
                MaxConnectAttempts = config.MaxConnectionAttempts,
                DisconnectTimeout = config.DisconnectTimeout,
                PingInterval = config.PingTimeout,
                MtuOverride = Mtu,
                MaxFragmentsCount = ConnectionConfig.MaxFragmentedSize / ConnectionConfig.MaxPacketSize + 1, // a stranger makes us store no more
                PacketPoolSize = PoolSize,
                UpdateTime = BeatWhenIdle,
            };
        }

        public ConnectionConfig Config { get; }

        public NetManager Manager { get; }

        public Dictionary<int, NetPeer> Peers { get; } = [];

        /// <summary>Packets since the last flush.</summary>
        public int Unsent { get; set; }

        public int FlushesToCome { get; set; }

        public bool Start(int port, string? address)
        {
            hasFixedPort = port != 0;
            if (address is null)
                return Manager.Start(port);
            if (!IPAddress.TryParse(address, out var bound))
                return false;
            Manager.IPv6Enabled = bound.AddressFamily == AddressFamily.InterNetworkV6;
            return Manager.Start(Manager.IPv6Enabled ? IPAddress.Any : bound, Manager.IPv6Enabled ? bound : IPAddress.IPv6Any, port);
        }

        public void Stop()
        {
            Manager.DisconnectAll();
            // The library's threads take up to 50 ms to end, which a player would see. Only a port that the next host may
            // ask for is worth the wait.
            if (hasFixedPort)
                EndThreads();
            else
                Task.Run(EndThreads);
        }

        private void EndThreads()
        {
            Manager.Stop();
            foreach (var relay in relays)
                relay.Dispose();
        }

        public int Connect(string address, int port, SimulatorConfig? simulator, out NetworkError error)
        {
            error = NetworkError.UsageError;
            if (!IPAddress.TryParse(address, out var ip))
                return -1;
            var target = new IPEndPoint(ip, port);
            if (simulator is not null)
            {
                var relay = new UdpRelay(target, simulator);
                relays.Add(relay);
                target = relay.EndPoint;
            }
            var greeting = new NetDataWriter();
            greeting.Put(ProtocolVersion);
            if (Manager.Connect(target, greeting) is not { } peer)
                return -1;
            error = NetworkError.Ok;
            return Register(peer);
        }

        public NetworkEvent Receive(Span<byte> buffer)
        {
            if (events.Count == 0)
                Manager.PollEvents();
            if (!events.TryPeek(out var next))
                return new NetworkEvent(NetworkEventType.Nothing);
            if (next.Packet is { } packet)
            {
                if (packet.AvailableBytes > buffer.Length)
                    return next.Event with { Error = NetworkError.MessageToLong };
                packet.GetRemainingBytesSpan().CopyTo(buffer);
                packet.Recycle();
                FlushesToCome = FlushesAfterTraffic; // it wants an answer, if only that it came
            }
            events.Dequeue();
            return next.Event;
        }

        private int Register(NetPeer peer)
        {
            peer.Tag = ++lastConnectionId; // the library uses its own numbers again
            peer.ResendFixedDelay = ResendDelayAtFirst;
            Peers.Add(lastConnectionId, peer);
            return lastConnectionId;
        }

        void INetEventListener.OnConnectionRequest(ConnectionRequest request)
        {
            if (Manager.ConnectedPeersCount >= maxConnections)
                request.Reject([(byte)NetworkError.NoResources]);
            else if (!request.Data.TryGetInt(out var version) || version != ProtocolVersion)
                request.Reject([(byte)NetworkError.VersionMismatch]);
            else
                Register(request.Accept());
        }

        void INetEventListener.OnPeerConnected(NetPeer peer) => Add(peer, new NetworkEvent(NetworkEventType.ConnectEvent));

        void INetEventListener.OnPeerDisconnected(NetPeer peer, DisconnectInfo info)
        {
            if (!Add(peer, new NetworkEvent(NetworkEventType.DisconnectEvent, Error: ErrorOf(info))))
                return;
            Peers.Remove((int)peer.Tag);
        }

        void INetEventListener.OnNetworkReceive(NetPeer peer, NetPacketReader packet, byte channel, DeliveryMethod method)
        {
            if (!Add(peer, new NetworkEvent(NetworkEventType.DataEvent, ChannelId: channel, Size: packet.AvailableBytes), packet))
                packet.Recycle();
        }

        void INetEventListener.OnNetworkError(IPEndPoint endPoint, SocketError error) { } // the time-out tells

        void INetEventListener.OnNetworkReceiveUnconnected(IPEndPoint endPoint, NetPacketReader packet, UnconnectedMessageType type) =>
            packet.Recycle();

        void INetEventListener.OnNetworkLatencyUpdate(NetPeer peer, int latency) => peer.ResendFixedDelay = ResendDelay;

        // Events of a connection that was closed from this side have no reader any more.
        private bool Add(NetPeer peer, NetworkEvent happened, NetPacketReader? packet = null)
        {
            if (peer.Tag is not int id || !Peers.ContainsKey(id))
                return false;
            events.Enqueue((happened with { ConnectionId = id }, packet));
            return true;
        }

        private static NetworkError ErrorOf(DisconnectInfo info) =>
            info.Reason switch
            {
                Reason.RemoteConnectionClose or Reason.DisconnectPeerCalled => NetworkError.Ok,
                Reason.InvalidProtocol => NetworkError.VersionMismatch,
                Reason.ConnectionRejected when info.AdditionalData is { AvailableBytes: > 0 } reason => (NetworkError)reason.GetByte(),
                _ => NetworkError.Timeout,
            };
    }
}
