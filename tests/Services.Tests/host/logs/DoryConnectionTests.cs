using System.Buffers.Binary;
using System.Net.Sockets;
using GrayLog;
using Newtonsoft.Json.Linq;

public sealed class DoryConnectionTests : IDisposable
{
    private readonly World world = new();
    private readonly TempFolder folder = new();
    private readonly List<string> log = [];
    private readonly DoryConnection dory;

    public DoryConnectionTests()
    {
        world.Enter();
        dory = new DoryConnection();
        world.Log.Written += (_, text, _) => log.Add(text);
        world.Log.Written += new GrayLogEngineHook("host:1", new() { ["version"] = "7" }, dory).HandleWorldLog;
    }

    private string SocketFile => Path.Combine(folder.FullName, "dory");

    public void Dispose()
    {
        dory.Dispose();
        world.Dispose();
        folder.Dispose();
    }

    [Fact]
    public void DatagramsHaveTheDaemonsLayout()
    {
        Convert
            .ToHexString(DoryConnection.createAnyPartitionDatagram("é", 5, [9], [1, 2]))
            .ShouldBe("00000021 0100 0000 0000 0002 C3A9 0000000000000005 00000001 09 00000002 0102".Replace(" ", ""));
        Convert
            .ToHexString(DoryConnection.createPartitionKeyDatagram(7, "a", 5, null, null))
            .ShouldBe("00000021 0101 0000 0000 00000007 0001 61 0000000000000005 00000000 00000000".Replace(" ", ""));
        Should.Throw<DoryConnection.TopicTooLong>(() => DoryConnection.createAnyPartitionDatagram(new string('a', 32768), 0, null, null));
    }

    [Fact]
    public void AnOversizedMessageIsDroppedAlone()
    {
        using var daemon = Listen(SocketType.Dgram);
        dory.ConnectToUnixDatagramSocket(SocketFile);
        dory.SendMessage("large", new byte[16 << 20]);
        world.Log.Write(LogType.Assert, "Next");

        ReceiveLog(daemon)
            .ToString(Newtonsoft.Json.Formatting.None)
            .ShouldBe("""{"version":"1.1","host":"host:1","short_message":"Next","timestamp":1767225600.0,"level":0,"_version":"7"}""");
        log.ShouldBe(["Next"]);
    }

    [Fact]
    public void AnOutageIsLoggedOnceAndEndsAfterFiveSeconds()
    {
        using (Listen(SocketType.Dgram))
            dory.ConnectToUnixDatagramSocket(SocketFile);
        world.Log.Write(LogType.Log, "Lost");
        world.Log.Write(LogType.Log, "Lost too");
        log.Count(line => line.Contains("will attempt to reconnect")).ShouldBe(1);

        using var daemon = Listen(SocketType.Dgram);
        PassTime(4.5);
        world.Log.Write(LogType.Log, "Too early");
        PassTime(1);
        world.Log.Write(LogType.Log, "Back");
        ((string?)ReceiveLog(daemon)["short_message"]).ShouldBe("Back");
    }

    [Fact]
    public void ADaemonThatDoesNotReadLosesWholeMessagesAndBlocksNobody()
    {
        const int Sent = 200;
        using var listener = Listen(SocketType.Stream);
        listener.Listen();
        dory.ConnectToUnixStreamSocket(SocketFile);
        using var daemon = listener.Accept();
        var datagram = DoryConnection.createAnyPartitionDatagram("topic", 0, null, new byte[100_003]);
        for (var message = 0; message < Sent; message++)
            dory.SendMessageRaw(datagram);

        using var received = new MemoryStream();
        var buffer = new byte[1 << 16];
        while (daemon.Available > 0)
        {
            received.Write(buffer, 0, daemon.Receive(buffer));
            dory.Service();
        }
        var datagrams = received.ToArray().Chunk(datagram.Length).ToList();
        datagrams.Count.ShouldBeInRange(1, Sent - 1);
        datagrams.ShouldAllBe(whole => Enumerable.SequenceEqual(whole, datagram));
        log.ShouldBeEmpty();
    }

    private static JObject ReceiveLog(Socket daemon)
    {
        var buffer = new byte[1 << 16];
        var length = daemon.Receive(buffer);
        BinaryPrimitives.ReadInt32BigEndian(buffer).ShouldBe(length);
        var start = DoryConnection.ANY_PARTITION_FIXED_SIZE + "graylog".Length;
        return JObject.Parse(System.Text.Encoding.UTF8.GetString(buffer.AsSpan(start..length)));
    }

    private Socket Listen(SocketType type)
    {
        var socket = new Socket(AddressFamily.Unix, type, ProtocolType.Unspecified) { ReceiveTimeout = 30_000 };
        socket.Bind(new UnixDomainSocketEndPoint(SocketFile));
        return socket;
    }

    private void PassTime(double seconds)
    {
        for (var frame = 0; frame < seconds * 10; frame++)
        {
            world.Step(0.1);
            dory.Service();
        }
    }
}
