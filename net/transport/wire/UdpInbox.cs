using System.Net;
using System.Net.Sockets;
using System.Numerics;
using LiteNetLib;
using Reason = LiteNetLib.DisconnectReason;

namespace Tarvel;

/// <summary>
/// Collects the events that the UDP library raises on its threads, in order, for the main thread. Packets are copied into
/// pooled buffers, so the library gets each of its own back at once and needs no pool of more than one.
/// </summary>
internal sealed class UdpInbox : INetEventListener
{
    private const int MinBufferBytes = 32;
    private const int MaxFreeBuffers = 10_000;

    private readonly Lock gate = new();
    private readonly Stack<byte[]> freeBuffers = new();
    private readonly List<byte[]> returnedBuffers = [];
    private List<Entry> arriving = [];
    private List<Entry> taken = [];

    public enum EntryType
    {
        ConnectionRequested,
        Connected,
        Disconnected,
        Received,
    }

    /// <summary>Returns the events since the last call. The list is valid until the next call. Main thread only.</summary>
    public List<Entry> TakeAll()
    {
        taken.Clear();
        lock (gate)
        {
            (arriving, taken) = (taken, arriving);
            foreach (var buffer in returnedBuffers)
                if (freeBuffers.Count < MaxFreeBuffers)
                    freeBuffers.Push(buffer);
        }
        returnedBuffers.Clear();
        return taken;
    }

    /// <summary>Takes back the buffer of an <see cref="Entry.Packet"/> that is no longer needed. Main thread only.</summary>
    public void Return(byte[] buffer)
    {
        if (buffer.Length <= ConnectionConfig.MaxPacketSize)
            returnedBuffers.Add(buffer);
    }

    void INetEventListener.OnConnectionRequest(ConnectionRequest request) =>
        Add(new Entry(EntryType.ConnectionRequested) { Request = request });

    void INetEventListener.OnPeerConnected(NetPeer link) => Add(new Entry(EntryType.Connected, link));

    void INetEventListener.OnPeerDisconnected(NetPeer link, DisconnectInfo info) =>
        Add(new Entry(EntryType.Disconnected, link) { Error = ToError(info) });

    void INetEventListener.OnNetworkLatencyUpdate(NetPeer link, int latency) { }

    void INetEventListener.OnNetworkReceive(NetPeer link, NetPacketReader packet, byte channel, DeliveryMethod method)
    {
        var bytes = packet.GetRemainingBytesSpan();
        lock (gate)
        {
            if (!freeBuffers.TryPop(out var buffer) || buffer.Length < bytes.Length)
                buffer = new byte[BitOperations.RoundUpToPowerOf2((uint)Math.Max(MinBufferBytes, bytes.Length))];
            bytes.CopyTo(buffer);
            arriving.Add(
                new Entry(EntryType.Received, link)
                {
                    Packet = new ArraySegment<byte>(buffer, 0, bytes.Length),
                    Channel = channel,
                    Method = method,
                }
            );
        }
        packet.Recycle();
    }

    void INetEventListener.OnNetworkError(IPEndPoint endPoint, SocketError error) { } // the time-out reports it

    void INetEventListener.OnNetworkReceiveUnconnected(IPEndPoint endPoint, NetPacketReader packet, UnconnectedMessageType type) =>
        packet.Recycle();

    private void Add(Entry entry)
    {
        lock (gate)
            arriving.Add(entry);
    }

    private static NetworkError ToError(DisconnectInfo info) =>
        info.Reason switch
        {
            Reason.RemoteConnectionClose or Reason.DisconnectPeerCalled => NetworkError.Ok,
            Reason.InvalidProtocol => NetworkError.VersionMismatch,
            Reason.ConnectionRejected when info.AdditionalData is { AvailableBytes: > 0 } reason => (NetworkError)reason.GetByte(),
            _ => NetworkError.Timeout,
        };

    /// <param name="Link">Null for a connection request.</param>
    public readonly record struct Entry(EntryType Type, NetPeer? Link = null)
    {
        public ConnectionRequest? Request { get; init; }

        public NetworkError Error { get; init; }

        public ArraySegment<byte> Packet { get; init; }

        public byte Channel { get; init; }

        public DeliveryMethod Method { get; init; }
    }
}
