/// <summary>
/// Puts each player of a <see cref="Crowd"/> behind a real UDP socket with an address of its own. One thread serves them all.
/// </summary>
internal sealed class UdpCrowd : IDisposable
{
    private const int ConnectsPerRound = 100;
    private const double RoundSeconds = 0.04;
    /// <summary>
    /// The last byte runs from 1 to 250 and the block number goes in the third byte, which holds at
    /// most 255, so the scheme covers players 0 to 63,999.
    /// </summary>
    private const int AddressesPerBlock = 250;

    private readonly Crowd crowd;
    private readonly int port;
    private readonly List<RawUdpPeer> peers = [];
    private readonly Thread thread;
    /// <summary>
    /// Written by the caller and read by the crowd's thread, hence volatile, as is the stop flag.
    /// </summary>
    private volatile int wantedPlayers;
    private volatile bool isStopping;

    public UdpCrowd(Crowd crowd, int port)
    {
        this.crowd = crowd;
        this.port = port;
        thread = new Thread(Run) { IsBackground = true, Name = "UDP crowd" };
        thread.Start();
    }

    /// <summary>Returns the number of the player who has an address.</summary>
    public static int GetPlayer(string address)
    {
        var bytes = System.Net.IPAddress.Parse(address).GetAddressBytes();
        return bytes[2] * AddressesPerBlock + bytes[3] - 1;
    }

    /// <summary>Starts connecting players until there are this many.</summary>
    public void GrowTo(int players) => wantedPlayers = players;

    public void Dispose()
    {
        // The thread must have ended before the peers are disposed, because it sends through them
        // and adds to the list.
        isStopping = true;
        thread.Join();
        peers.ForEach(static peer => peer.Dispose());
    }

    private void Run()
    {
        var clock = new Clock(runsByItself: true);
        var buffer = new byte[ConnectionConfig.MaxPacketSize];
        for (var last = clock.RealTime; !isStopping; clock.Sleep(last + RoundSeconds - clock.RealTime))
        {
            for (var i = 0; i < ConnectsPerRound && peers.Count < wantedPlayers; i++)
                Connect(peers.Count);
            // Takes all waiting replies in one go. The buffer is reused, so a packet is sent on
            // before the next one overwrites it. The connection id serves as index into the peers
            // and so must equal the player's number.
            while (crowd.Receive(hostId: 0, buffer) is { Type: not NetworkEventType.Nothing } reply)
                if (reply.Type == NetworkEventType.DataEvent)
                    peers[reply.ConnectionId].Send(buffer.AsSpan(0, reply.Size));
            var now = clock.RealTime;
            foreach (var peer in peers)
                peer.Update(now - last);
            last = now;
        }
    }

    private void Connect(int player)
    {
        var peer = new RawUdpPeer($"127.1.{player / AddressesPerBlock}.{1 + player % AddressesPerBlock}", port);
        peer.Received += packet => crowd.Send(hostId: 0, player, channelId: 0, packet);
        peer.Connect();
        // Players are connected in the order of their numbers, so a peer's position in the list is
        // its player's number.
        peers.Add(peer);
    }
}
