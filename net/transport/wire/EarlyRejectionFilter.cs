using System.Diagnostics;
using System.Net;
using LiteNetLib.Layers;

namespace Tarvel;

/// <summary>Makes a client ignore "peer not found" for a moment after it has begun to connect.</summary>
/// <remarks>
/// The library sends its acceptance before it enters the new peer into its table. If the server's thread pauses between the
/// two, the client's first packet is answered with "peer not found", which would end the connection. Ignored, the packet is resent.
/// </remarks>
internal sealed class EarlyRejectionFilter() : PacketLayerBase(extraPacketSizeForLayer: 0)
{
    /// <summary>"Peer not found" is a bare header. Every other packet that a new connection needs is longer.</summary>
    private const int RejectionBytes = 1;
    private const double IgnoreSeconds = 3;

    private long connectTimestamp;

    public void StartConnecting() => Volatile.Write(ref connectTimestamp, Stopwatch.GetTimestamp());

    public override void ProcessInboundPacket(ref IPEndPoint endPoint, ref byte[] data, ref int length)
    {
        if (length == RejectionBytes && Stopwatch.GetElapsedTime(Volatile.Read(ref connectTimestamp)).TotalSeconds < IgnoreSeconds)
            length = 0;
    }

    public override void ProcessOutBoundPacket(ref IPEndPoint endPoint, ref byte[] data, ref int offset, ref int length) { }
}
