namespace Tarvel;

/// <summary>Sends whole messages from a host, in packets if need be.</summary>
internal sealed class PacketSender(ITransport transport, int socketId, int channelId)
{
    private readonly byte[] splitData = new byte[Packets.NETWORK_MESSAGE_MTU];

    /// <param name="isCutOff">True if only part of the message was sent. The receiver would append the next message to
    /// it.</param>
    public NetworkError Send(int connectionId, ReadOnlySpan<byte> message, out bool isCutOff)
    {
        isCutOff = false;
        foreach (var packet in new Packets.Splitter(message, splitData))
        {
            var error = transport.Send(socketId, connectionId, channelId, packet);
            if (error != NetworkError.Ok)
                return error;
            isCutOff = true;
        }
        isCutOff = false;
        return NetworkError.Ok;
    }
}
