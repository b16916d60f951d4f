using System.Net;
using System.Net.Sockets;

namespace Tarvel;

public enum BroadcastError
{
    Ok,
    WrongHost,

    /// <summary>A broadcast is running already.</summary>
    WrongOperation,
    BadAddress,
}

public enum BroadcastEvent
{
    /// <summary>No datagram is waiting.</summary>
    Nothing,
    Broadcast,

    /// <summary>A datagram that was too long, or did not have the host's credentials.</summary>
    Ignored,
}

/// <summary>Repeats a UDP broadcast on the local network, and receives those of others. A host is one socket. Nothing blocks.</summary>
public sealed class BroadcastTransport
{
    public const int NoHost = -1;

    /// <summary>Reaches every listener on this machine, and nothing beyond it.</summary>
    public const string LoopbackBroadcastAddress = "127.255.255.255";

    private const int MaxDatagramBytes = 512;

    private readonly Dictionary<int, Host> hosts = [];
    private readonly byte[] receiveBuffer = new byte[MaxDatagramBytes];
    private int nextHostId;
    private Announcement? announcement;
    private double nextSendSeconds;

    /// <summary>Opens a socket. Several processes may listen on one port. Returns <see cref="NoHost"/> if it cannot be opened.</summary>
    /// <param name="port">0 takes any port.</param>
    public int AddHost(int port)
    {
        Socket? socket = null;
        try
        {
            socket = new Socket(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp)
            {
                Blocking = false,
                EnableBroadcast = true,
            };
            socket.SetSocketOption(SocketOptionLevel.Socket, SocketOptionName.ReuseAddress, optionValue: port != 0);
            socket.Bind(new IPEndPoint(IPAddress.Any, port));
        }
        catch (Exception exception) when (exception is SocketException or ArgumentOutOfRangeException)
        {
            socket?.Dispose();
            return NoHost;
        }
        hosts.Add(nextHostId, new Host(socket));
        return nextHostId++;
    }

    /// <summary>Closes a host's socket. An unknown id is ignored.</summary>
    public void RemoveHost(int hostId)
    {
        if (!hosts.Remove(hostId, out var host))
            return;
        if (announcement?.Socket == host.Socket)
            StopBroadcastDiscovery();
        host.Socket.Dispose();
    }

    /// <summary>Has <see cref="Update"/> send the payload at once, and then at every interval.</summary>
    public BroadcastError StartBroadcastDiscovery(
        int hostId,
        string address,
        int port,
        BroadcastCredentials credentials,
        ReadOnlySpan<byte> payload,
        int intervalMs
    )
    {
        if (!hosts.TryGetValue(hostId, out var host))
            return BroadcastError.WrongHost;
        if (announcement is not null)
            return BroadcastError.WrongOperation;
        if (!IPEndPoint.TryParse($"{address}:{port}", out var destination))
            return BroadcastError.BadAddress;

        announcement = new Announcement(
            host.Socket,
            destination,
            credentials.CreateDatagram(payload),
            TimeSpan.FromMilliseconds(intervalMs)
        );
        nextSendSeconds = 0;
        return BroadcastError.Ok;
    }

    public void StopBroadcastDiscovery() => announcement = null;

    /// <summary>Makes a host accept the broadcasts that carry these credentials.</summary>
    public BroadcastError SetBroadcastCredentials(int hostId, BroadcastCredentials credentials)
    {
        if (!hosts.TryGetValue(hostId, out var host))
            return BroadcastError.WrongHost;
        host.Credentials = credentials;
        return BroadcastError.Ok;
    }

    /// <summary>Sends the broadcast if it is due. Call it once per frame.</summary>
    public void Update(double nowSeconds)
    {
        if (announcement is null || nowSeconds < nextSendSeconds)
            return;
        nextSendSeconds = nowSeconds + announcement.Interval.TotalSeconds;

        // A machine without a network can still have a second client on it.
        if (!TrySend(announcement, announcement.Destination))
            TrySend(announcement, new IPEndPoint(IPAddress.Parse(LoopbackBroadcastAddress), announcement.Destination.Port));
    }

    /// <summary>Takes a host's next datagram. If it is a broadcast, its payload is copied.</summary>
    public BroadcastEvent Receive(int hostId, Span<byte> payload, out int payloadSize)
    {
        payloadSize = 0;
        if (!hosts.TryGetValue(hostId, out var host))
            return BroadcastEvent.Nothing;

        var size = host.Socket.Receive(receiveBuffer, SocketFlags.None, out var error);
        if (error == SocketError.WouldBlock)
            return BroadcastEvent.Nothing;
        if (error != SocketError.Success || size < BroadcastCredentials.SizeInBytes)
            return BroadcastEvent.Ignored;

        var received = receiveBuffer.AsSpan(BroadcastCredentials.SizeInBytes..size);
        if (BroadcastCredentials.Read(receiveBuffer) != host.Credentials || !received.TryCopyTo(payload))
            return BroadcastEvent.Ignored;
        payloadSize = received.Length;
        return BroadcastEvent.Broadcast;
    }

    private static bool TrySend(Announcement announcement, IPEndPoint destination)
    {
        try
        {
            announcement.Socket.SendTo(announcement.Datagram, destination);
            return true;
        }
        catch (SocketException)
        {
            return false;
        }
    }

    private sealed record Announcement(Socket Socket, IPEndPoint Destination, byte[] Datagram, TimeSpan Interval);

    private sealed class Host(Socket socket)
    {
        public Socket Socket => socket;

        public BroadcastCredentials? Credentials { get; set; }
    }
}
