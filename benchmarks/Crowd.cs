/*
 * Stands in for the network below a server, so that many players need neither sockets nor clients.
 * Send reads the header of each board call and queues a reply with the time at which it is due.
 * Receive first reports every player as connected, one per call, and then hands out the replies
 * that are due by the now clock. The host id is ignored throughout, and connection ids run from 0
 * to players - 1, since they index isSplit.
 */
using System.Buffers.Binary;

/// <summary>
/// A transport that simulates any number of clients, which answer a server's board calls. They acknowledge a notice
/// after a tenth of a second, and take a few seconds for each decision.
/// </summary>
internal sealed class Crowd(Func<double> now, int players) : ITransport
{
    /// <summary>
    /// One byte for the message type, four for the call's number and four for the hash of its name.
    /// </summary>
    private const int HeaderSize = 9;
    private const double RoundTrip = 0.1;
    private const double ShortestThought = 2;
    private const double LongestThought = 6;

    /// <summary>
    /// Calls that a player has to think about, as hashes of their names. A new method that starts
    /// with Select is included by itself; a decision with another name must be added here, or it is
    /// acknowledged as a notice.
    /// </summary>
    private static readonly HashSet<int> Decisions =
    [
        .. typeof(IBoardCalls)
            .GetMethods()
            .Where(static call =>
                call.Name.StartsWith("Select", StringComparison.Ordinal)
                || call.Name is nameof(IBoardCalls.MoveCards) or nameof(IBoardCalls.RequestAction)
            )
            .Select(static call => StringHash.Of(call.Name)),
    ];

    private static readonly int RequestAction = StringHash.Of(nameof(IBoardCalls.RequestAction));

    private readonly PriorityQueue<Reply, double> replies = new();
    /// <summary>
    /// True while the rest of a message in several packets is still to come on that connection.
    /// </summary>
    private readonly bool[] isSplit = new bool[players];
    /// <summary>
    /// The fixed seed gives the same sequence of thinking times in each run.
    /// </summary>
    private readonly Random random = new(1);
    private int connected;

    /// <summary>Chooses the next action of a connection's player, at the moment of answering.</summary>
    public required Func<int, RequestActionResponse> Act { get; init; }

    public int AddHost(ConnectionConfig config, int maxConnections, int port = 0, string? address = null) => 0;

    public void RemoveHost(int hostId) { }

    public bool IsHostRunning(int hostId) => true;

    public int Connect(int hostId, string address, int port, SimulatorConfig? simulator, out NetworkError error) =>
        throw new NotSupportedException();

    public NetworkError Disconnect(int hostId, int connectionId) => NetworkError.Ok;

    public (string Address, int Port) GetPeer(int hostId, int connectionId) => ("crowd", connectionId);

    public bool HasRoom(int hostId, int packets) => true;

    public void Flush(int hostId) { }

    public int GetRoundTripTime(int hostId, int connectionId) => (int)(RoundTrip * 1000);

    public double GetSilentSeconds(int hostId, int connectionId) => 0;

    public NetworkError Send(int hostId, int connectionId, int channelId, ReadOnlySpan<byte> packet)
    {
        // Later packets of a split message are skipped, as the header is in the first. One that
        // starts with 0 has more after it, and any other value ends the message: first bytes of
        // 130, 0, 1 set the flag, keep it and clear it.
        if (isSplit[connectionId])
        {
            isSplit[connectionId] = packet[0] == 0;
            return NetworkError.Ok;
        }
        isSplit[connectionId] = packet[0] >= 128;
        // The top bit only marks a split message, so it is masked off to get the type.
        if ((packet[0] & 127) != (byte)NetworkInternal.InternalMessageType.RPC || packet.Length < HeaderSize)
            return NetworkError.Ok;
        var reply = new Reply(
            connectionId,
            BinaryPrimitives.ReadInt32LittleEndian(packet[1..]),
            BinaryPrimitives.ReadInt32LittleEndian(packet[5..])
        );
        // A decision is due 2.1 to 6.1 seconds after the call, a notice after 0.1.
        var thought = Decisions.Contains(reply.Call) ? ShortestThought + random.NextDouble() * (LongestThought - ShortestThought) : 0;
        replies.Enqueue(reply, now() + RoundTrip + thought);
        return NetworkError.Ok;
    }

    public NetworkEvent Receive(int hostId, Span<byte> buffer)
    {
        if (connected < players)
            return new NetworkEvent(NetworkEventType.ConnectEvent, connected++);
        // Peeks first, so that a reply that is not yet due stays in the queue. The earliest is in
        // front, so nothing behind it can be due either.
        if (!replies.TryPeek(out var reply, out var due) || due > now())
            return new NetworkEvent(NetworkEventType.Nothing);
        replies.Dequeue();
        buffer[0] = (byte)NetworkInternal.InternalMessageType.RPCReply;
        BinaryPrimitives.WriteInt32LittleEndian(buffer[1..], reply.Number);
        // The answer has a fixed size of 7 bytes, so the buffer needs room for 12. It may hold old
        // data, which is why all seven are cleared.
        var answer = buffer.Slice(5, 7);
        answer.Clear(); // leaves every choice to the AI
        // RequestAction is also in Decisions, so it must be tested first. Byte 1 of its answer
        // stays 0, and the data fill bytes 3 to 6.
        if (reply.Call == RequestAction)
        {
            var action = Act(reply.Player);
            answer[0] = 1;
            answer[2] = (byte)action.Action;
            BinaryPrimitives.WriteInt32LittleEndian(answer[3..], action.Data);
        }
        else if (!Decisions.Contains(reply.Call))
        {
            answer[0] = 1;
        }
        return new NetworkEvent(NetworkEventType.DataEvent, reply.Player, ChannelId: 0, Size: 5 + answer.Length);
    }

    private readonly record struct Reply(int Player, int Number, int Call);
}
