using System.Buffers.Binary;
using System.Net.Sockets;

namespace GrayLog;

/// <summary>Sends GELF messages as UDP chunks, straight to the log server.</summary>
/// <param name="udpClient">A socket that is connected to the log server.</param>
public sealed class GrayLogUdpClient(string clientIdentifier, UdpClient udpClient, bool udpClientIsOwned = false)
    : GrayLogClient(clientIdentifier)
{
    private const int HeaderBytes = 12;
    private const int MaxChunks = 128;

    public GrayLogUdpClient(string clientIdentifier, string host, int port)
        : this(clientIdentifier, new UdpClient(host, port), udpClientIsOwned: true) { }

    public UdpClient UdpClient => udpClient;

    public bool UdpClientIsOwned => udpClientIsOwned;

    public long NextChunckedMessageId { get; set; } = World.Current.Random.Next();

    /// <summary>In bytes, the chunk header included.</summary>
    public int MaxPacketSize { get; set; } = 1024;

    /// <summary>Longer messages are compressed. -1 never compresses.</summary>
    public int CompressionThreshold { get; set; } = 512;

    public static int PartsNeeded(int totalSize, int partSize) => (int)((totalSize + (long)partSize - 1) / partSize);

    public override void Dispose()
    {
        if (UdpClientIsOwned)
            UdpClient.Dispose();
    }

    protected override void InternallySendMessage(byte[] messageBody)
    {
        var messageId = ++NextChunckedMessageId;
        if (CompressionThreshold != -1 && messageBody.Length > CompressionThreshold)
            messageBody = Compress(messageBody);

        var chunkBytes = MaxPacketSize - HeaderBytes;
        var count = PartsNeeded(messageBody.Length, chunkBytes);
        if (count > MaxChunks)
            throw new GrayLoggingException("Maximum number of GrayLog GELF UDP chuncks exceeded.");

        Span<byte> id = stackalloc byte[sizeof(long)];
        BinaryPrimitives.WriteInt64LittleEndian(id, messageId);
        foreach (var (index, chunk) in messageBody.Chunk(chunkBytes).Index())
            UdpClient.Send([0x1E, 0x0F, .. id, (byte)index, (byte)count, .. chunk]);
    }
}
