using System.IO.Compression;
using System.Net;
using System.Net.Sockets;
using GrayLog;
using Newtonsoft.Json.Linq;

public class GrayLogUdpClientTests
{
    [Theory]
    [InlineData(-1, 3)]
    [InlineData(512, 1)]
    public void ChunksAddUpToTheMessage(int compressionThreshold, int chunkCount)
    {
        using var world = new World();
        using var current = world.Enter();
        using var receiver = new UdpClient(new IPEndPoint(IPAddress.Loopback, 0));
        receiver.Client.ReceiveTimeout = 30_000;
        var sender = (IPEndPoint?)receiver.Client.LocalEndPoint;
        using var client = new GrayLogUdpClient("host", "127.0.0.1", sender!.Port) { CompressionThreshold = -1, NextChunckedMessageId = 4 };
        Should.Throw<GrayLoggingException>(() => client.Send(SyslogLevel.Debug, new string('a', 130_000)));

        client.CompressionThreshold = compressionThreshold;
        client.Send(SyslogLevel.Debug, "Short", new string('a', 2100), (string[])["x"]);
        List<byte> body = [];
        for (var index = 0; index < chunkCount; index++)
        {
            var chunk = receiver.Receive(ref sender);
            chunk[..12].ShouldBe([0x1E, 0x0F, 6, 0, 0, 0, 0, 0, 0, 0, (byte)index, (byte)chunkCount]);
            body.AddRange(chunk[12..]);
        }

        Stream stream = new MemoryStream([.. body]);
        using var reader = new StreamReader(compressionThreshold == -1 ? stream : new GZipStream(stream, CompressionMode.Decompress));
        var message = JObject.Parse(reader.ReadToEnd());
        ((string)message["full_message"]!).Length.ShouldBe(2100);
        message["_values"]!.Values<string>().ShouldBe(["x"]);
    }
}
