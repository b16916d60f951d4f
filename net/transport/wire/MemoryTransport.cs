namespace Tarvel;

/// <summary>
/// A transport without sockets, for tests and tools. Hosts in all worlds that share it reach each other by port. Its time is stepped
/// by hand.
/// </summary>
public sealed class MemoryTransport : ITransport
{
    private readonly List<Host?> hosts = [];
    private double now;
    private int lastConnectionId;

    /// <summary>What servers take for the address of every client. The limits for one address hold only if it is an IP address.</summary>
    public string ClientAddress { get; set; } = "memory";

    /// <summary>The delay of every packet, in seconds.</summary>
    public double Delay { get; set; }

    /// <summary>Addresses that never answer. All others reach the host with the right port.</summary>
    public HashSet<string> SilentAddresses { get; } = [];

    /// <summary>Raised with every packet that is sent.</summary>
    public event Action<byte[]>? PacketSent;

    public void Step(double seconds)
    {
        now += seconds;
        foreach (var host in hosts)
        {
            if (host is null)
                continue;
            foreach (var link in host.Links.Values.ToArray())
            {
                link.SilentFor = link.IsCut ? link.SilentFor + seconds : 0;
                if (link.SilentFor * 1000 > host.Config.DisconnectTimeout)
                    End(link, NetworkError.Timeout);
            }
        }
    }

    /// <summary>Silently cuts a host off, or reconnects it. Packets sent meanwhile then arrive, unless the connection timed out.</summary>
    public void SetSilent(int hostId, bool isSilent) => hosts[hostId]!.IsSilent = isSilent;

    public int AddHost(ConnectionConfig config, int maxConnections, int port = 0, string? address = null)
    {
        if (port != 0 && FindByPort(port) is not null)
            return -1;
        hosts.Add(new Host(config, maxConnections, port));
        return hosts.Count - 1;
    }

    public void RemoveHost(int hostId)
    {
        if (Find(hostId) is not { } host)
            return;
        foreach (var connectionId in host.Links.Keys.ToArray())
            Disconnect(hostId, connectionId);
        hosts[hostId] = null;
    }

    public bool IsHostRunning(int hostId) => Find(hostId) is not null;

    public int Connect(int hostId, string address, int port, SimulatorConfig? simulator, out NetworkError error)
    {
        error = NetworkError.WrongHost;
        if (Find(hostId) is not { } host)
            return -1;
        error = NetworkError.Ok;
        var link = Open(host);
        link.IsAbandoned = SilentAddresses.Contains(address);
        if (link.IsAbandoned)
            return link.Id;
        if (FindByPort(port) is not { } target || target.Links.Count >= target.MaxConnections)
        {
            End(link, FindByPort(port) is null ? NetworkError.Timeout : NetworkError.ServerFull);
            return link.Id;
        }
        link.Other = Open(target);
        link.Other.Other = link;
        Post(link, new NetworkEvent(NetworkEventType.ConnectEvent));
        Post(link.Other, new NetworkEvent(NetworkEventType.ConnectEvent));
        return link.Id;
    }

    public NetworkError Disconnect(int hostId, int connectionId)
    {
        if (Find(hostId) is not { } host)
            return NetworkError.WrongHost;
        if (!host.Links.Remove(connectionId, out var link))
            return NetworkError.WrongConnection;
        Post(link, new NetworkEvent(NetworkEventType.DisconnectEvent));
        return NetworkError.Ok;
    }

    public (string Address, int Port) GetPeer(int hostId, int connectionId) =>
        Find(hostId)?.Links.GetValueOrDefault(connectionId)?.Other is { } other ? (ClientAddress, other.Host.Port) : ("", 0);

    public NetworkError Send(int hostId, int connectionId, int channelId, ReadOnlySpan<byte> packet)
    {
        if (Find(hostId) is not { } host)
            return NetworkError.WrongHost;
        if (!host.Links.TryGetValue(connectionId, out var link))
            return NetworkError.WrongConnection;
        if (host.Config.Check(channelId, packet.Length) is not NetworkError.Ok and var error)
            return error;
        var copy = packet.ToArray();
        PacketSent?.Invoke(copy);
        Post(link, new NetworkEvent(NetworkEventType.DataEvent, ChannelId: channelId, Size: copy.Length), copy);
        return NetworkError.Ok;
    }

    public bool HasRoom(int hostId, int packets) => Find(hostId) is not null;

    public void Flush(int hostId) { }

    public NetworkEvent Receive(int hostId, Span<byte> buffer)
    {
        if (Find(hostId) is not { } host)
            return new NetworkEvent(NetworkEventType.Nothing);
        if (host.Ended.TryDequeue(out var ended))
            return ended;
        foreach (var link in host.Links.Values)
        {
            if (link.IsCut || !link.Arriving.TryPeek(out var next) || next.Due > now)
                continue;
            var happened = next.Event with { ConnectionId = link.Id };
            if (next.Event.Size > buffer.Length)
                return happened with { Error = NetworkError.MessageToLong };
            next.Packet.CopyTo(buffer);
            link.Arriving.Dequeue();
            if (happened.Type == NetworkEventType.DisconnectEvent)
                host.Links.Remove(link.Id);
            return happened;
        }
        return new NetworkEvent(NetworkEventType.Nothing);
    }

    public int GetRoundTripTime(int hostId, int connectionId) => (int)(2000 * Delay);

    public double GetSilentSeconds(int hostId, int connectionId) => Find(hostId)?.Links.GetValueOrDefault(connectionId)?.SilentFor ?? 0;

    private Host? Find(int hostId) => hostId >= 0 && hostId < hosts.Count ? hosts[hostId] : null;

    private Host? FindByPort(int port) => hosts.Find(host => host?.Port == port);

    private Link Open(Host host)
    {
        var link = new Link(host, ++lastConnectionId);
        host.Links.Add(link.Id, link);
        return link;
    }

    private static void End(Link link, NetworkError error)
    {
        link.Host.Links.Remove(link.Id);
        link.Host.Ended.Enqueue(new NetworkEvent(NetworkEventType.DisconnectEvent, link.Id, Error: error));
        if (link.Other is { } other)
            other.IsAbandoned = true;
    }

    private void Post(Link from, NetworkEvent happened, byte[]? packet = null)
    {
        if (from.Other is not { } to)
            return;
        to.LastDue = Math.Max(to.LastDue, now + Delay);
        to.Arriving.Enqueue((to.LastDue, happened, packet ?? []));
    }

    private sealed class Host(ConnectionConfig config, int maxConnections, int port)
    {
        public ConnectionConfig Config => config;

        public int MaxConnections => maxConnections;

        public int Port => port;

        public bool IsSilent { get; set; }

        public Dictionary<int, Link> Links { get; } = [];

        public Queue<NetworkEvent> Ended { get; } = new();
    }

    /// <summary>One end of a connection, with what is on its way to it.</summary>
    private sealed class Link(Host host, int id)
    {
        public Host Host => host;

        public int Id => id;

        public Link? Other { get; set; }

        public Queue<(double Due, NetworkEvent Event, byte[] Packet)> Arriving { get; } = new();

        public double LastDue { get; set; }

        public double SilentFor { get; set; }

        /// <summary>The other end timed out and will never answer.</summary>
        public bool IsAbandoned { get; set; }

        public bool IsCut => IsAbandoned || host.IsSilent || Other is { Host.IsSilent: true };
    }
}
