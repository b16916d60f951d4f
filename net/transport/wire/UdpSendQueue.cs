using System.Runtime.CompilerServices;
using LiteNetLib;

namespace Tarvel;

/// <summary>Restarts send queues of the UDP library that have stalled.</summary>
/// <remarks>
/// The library has a race: a packet that is queued just as its thread finds nothing more to send on a channel stays in the queue until
/// the next packet on that channel. If it is a player's action, both players wait until the turn's time is up.
/// </remarks>
internal static class UdpSendQueue
{
    /// <summary>Schedules every channel of a peer that has packets in its queue. One that is already scheduled is not affected.</summary>
    public static void RestartStalled(NetPeer peer, int channels)
    {
        for (byte channel = 0; channel < channels; channel++)
            if (peer.GetPacketsCountInReliableQueue(channel, ordered: true) > 0)
                Schedule(GetChannel(peer, channel));
    }

    /// <summary>Returns the library's object for the reliable, ordered packets of a channel.</summary>
    public static object GetChannel(NetPeer peer, byte channel)
    {
        const int methodsPerChannel = 4;
        return GetOrCreateChannel(peer, (byte)(channel * methodsPerChannel + (int)DeliveryMethod.ReliableOrdered));
    }

    [UnsafeAccessor(UnsafeAccessorKind.Method, Name = "CreateChannel")]
    [return: UnsafeAccessorType("LiteNetLib.BaseChannel, LiteNetLib")]
    private static extern object GetOrCreateChannel(NetPeer peer, byte index);

    [UnsafeAccessor(UnsafeAccessorKind.Method, Name = "AddToPeerChannelSendQueue")]
    private static extern void Schedule([UnsafeAccessorType("LiteNetLib.BaseChannel, LiteNetLib")] object channel);
}
