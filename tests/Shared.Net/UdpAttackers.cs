using System.Net;
using System.Net.Sockets;

/// <summary>Attacks a server on loopback in every way that we know, all at once, from a thread of its own.</summary>
public sealed class UdpAttackers : IDisposable
{
    private const int MaxBacklog = 500;
    private const double TickSeconds = 0.002;

    private readonly List<Attacker> attackers = [];
    private readonly Socket junkSocket = new(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);
    private readonly IPEndPoint server;
    private readonly Random random;
    private readonly Thread thread;
    private volatile bool isStopping;

    /// <param name="goodLogin">An encrypted login that the server accepts.</param>
    /// <param name="longLogin">An encrypted login of the greatest size, which the server refuses.</param>
    public UdpAttackers(int port, int seed, MalformedMessages malformed, byte[] goodLogin, byte[] longLogin)
    {
        server = new IPEndPoint(IPAddress.Loopback, port);
        random = new Random(seed);
        byte[] tinyMessage = [99];

        // Idle connections take all that their address is allowed, so each kind of attack has its own address.
        Add(count: 120, "127.0.0.2", login: null, attack: null);
        Add(count: 32, "127.0.0.3", login: null, peer => Send(peer, longLogin, RawUdpPeer.LoginChannel), waitsForReply: true);
        Add(count: 2, "127.0.0.4", login: null, peer => Flood(peer, () => tinyMessage));
        Add(count: 1, "127.0.0.4", goodLogin, peer => Flood(peer, () => tinyMessage));
        Add(count: 4, "127.0.0.4", goodLogin, peer => Flood(peer, () => malformed.Next().ToArray()));
        thread = new Thread(Run) { IsBackground = true, Name = "Attackers" };
        thread.Start();
    }

    /// <summary>Messages that were handed to the UDP library. Those still queued when a connection ends never leave.</summary>
    public long MessagesQueued { get; private set; }

    /// <summary>How often the server has ended a connection.</summary>
    public int Drops { get; private set; }

    public void Dispose()
    {
        isStopping = true;
        thread.Join();
        junkSocket.Dispose();
        foreach (var attacker in attackers)
            attacker.Peer.Dispose();
    }

    private void Add(int count, string address, byte[]? login, Action<RawUdpPeer>? attack, bool waitsForReply = false)
    {
        for (var i = 0; i < count; i++)
        {
            var attacker = new Attacker(new RawUdpPeer(address, server.Port), login, attack, waitsForReply);
            attacker.Peer.Received += _ => attacker.IsWaiting = false;
            attackers.Add(attacker);
        }
    }

    private void Run()
    {
        var clock = new Clock(runsByItself: true);
        var junk = new byte[200];
        for (var last = clock.RealTime; !isStopping; clock.Sleep(TickSeconds))
        {
            var now = clock.RealTime;
            foreach (var attacker in attackers)
            {
                Act(attacker);
                attacker.Peer.Update(now - last);
            }
            for (var i = 0; i < 10; i++)
            {
                random.NextBytes(junk);
                junkSocket.SendTo(junk.AsSpan(0, 1 + random.Next(junk.Length)), server);
            }
            last = now;
        }
    }

    private void Act(Attacker attacker)
    {
        var peer = attacker.Peer;
        if (peer.IsClosed)
        {
            Drops += attacker.WasConnected ? 1 : 0;
            attacker.WasConnected = false;
            peer.Connect();
        }
        if (!peer.IsConnected)
            return;
        if (!attacker.WasConnected)
        {
            attacker.WasConnected = true;
            attacker.IsWaiting = attacker.Login is not null;
            if (attacker.Login is not null)
                Send(peer, attacker.Login, RawUdpPeer.LoginChannel);
        }
        if (attacker.IsWaiting)
            return;
        attacker.Attack?.Invoke(peer);
        attacker.IsWaiting = attacker.WaitsForReply;
    }

    private void Flood(RawUdpPeer peer, Func<byte[]> nextMessage)
    {
        for (var queued = peer.Backlog; queued < MaxBacklog; queued++)
            Send(peer, nextMessage(), RawUdpPeer.GameChannel);
    }

    private void Send(RawUdpPeer peer, byte[] message, byte channel)
    {
        peer.Send(message, channel);
        MessagesQueued++;
    }

    private sealed record Attacker(RawUdpPeer Peer, byte[]? Login, Action<RawUdpPeer>? Attack, bool WaitsForReply)
    {
        public bool WasConnected { get; set; }

        public bool IsWaiting { get; set; }
    }
}
