using System.Diagnostics;
using System.Net;
using System.Runtime.CompilerServices;
using LiteNetLib;
using LiteNetLib.Layers;

namespace Tarvel;

/// <summary>Makes the UDP library repeat packets slowly to a peer that has used up its share of the server's line.</summary>
/// <remarks>
/// The library repeats up to 64 packets, about 30 times a second, to a peer that answers pings but acknowledges nothing. Thirty such
/// connections made a server send 40 MB/s, without end.
/// </remarks>
internal sealed class ResendLimiter() : PacketLayerBase(extraPacketSizeForLayer: 0)
{
    /// <summary>Enough for a player's first state on a line that loses half of it.</summary>
    private const int BurstBytes = 256 << 10;
    private const int BytesPerSecond = 32 << 10;
    private const float SlowResendMilliseconds = 2000;

    private readonly ConditionalWeakTable<LiteNetPeer, Budget> budgets = [];

    /// <summary>Sets how long a packet waits for its acknowledgement before it is repeated. The next answered ping sets it anew.</summary>
    public static void SetResendDelay(LiteNetPeer peer, float milliseconds) => GetResendDelay(peer) = milliseconds;

    public override void ProcessInboundPacket(ref IPEndPoint endPoint, ref byte[] data, ref int length) { }

    public override void ProcessOutBoundPacket(ref IPEndPoint endPoint, ref byte[] data, ref int offset, ref int length)
    {
        if (endPoint is LiteNetPeer peer && !budgets.GetOrCreateValue(peer).TrySpend(length))
            SetResendDelay(peer, SlowResendMilliseconds);
    }

    [UnsafeAccessor(UnsafeAccessorKind.Field, Name = "_resendDelay")]
    private static extern ref float GetResendDelay(LiteNetPeer peer);

    private sealed class Budget
    {
        private readonly Lock gate = new();
        private double bytesLeft = BurstBytes;
        private long lastTimestamp = Stopwatch.GetTimestamp();

        /// <summary>Returns false if the budget is used up. The bytes are sent all the same.</summary>
        public bool TrySpend(int bytes)
        {
            lock (gate)
            {
                var now = Stopwatch.GetTimestamp();
                var refill = Stopwatch.GetElapsedTime(lastTimestamp, now).TotalSeconds * BytesPerSecond;
                lastTimestamp = now;
                bytesLeft = Math.Clamp(bytesLeft + refill - bytes, 0, BurstBytes);
                return bytesLeft > 0;
            }
        }
    }
}
