using System.Net;
using System.Net.Sockets;
using LiteNetLib;

public sealed class UdpReceiveBufferTests
{
    private const int Connections = 4096;
    private const int Datagrams = 2 * Connections;

    [Theory]
    [InlineData(AddressFamily.InterNetwork)]
    [InlineData(AddressFamily.InterNetworkV6)]
    public void TwoDatagramsOfEveryConnectionWaitWhileNobodyReads(AddressFamily family)
    {
        var address = family == AddressFamily.InterNetworkV6 && CanUseIPv6() ? IPAddress.IPv6Loopback : IPAddress.Loopback;
        var received = 0;
        var events = new EventBasedNetListener();
        events.NetworkReceiveUnconnectedEvent += (_, _, _) => received++;
        var manager = new NetManager(events) { UnconnectedMessagesEnabled = true, MaxPacketPerManualReceive = 0 };
        manager.StartInManualMode(IPAddress.Loopback, IPAddress.IPv6Loopback, port: 0);
        UdpReceiveBuffer.Enlarge(manager, Connections);

        SendBurst(new IPEndPoint(address, manager.LocalPort));
        manager.PollEvents();
        manager.Stop();

        // A system may allow less than we ask for. The margin is for datagrams that the kernel has yet to deliver.
        received.ShouldBeGreaterThan(CountMostThatFit(address) * 9 / 10);
    }

    private static int CountMostThatFit(IPAddress address)
    {
        using var socket = new Socket(address.AddressFamily, SocketType.Dgram, ProtocolType.Udp) { ReceiveBufferSize = 4 << 20 };
        socket.Bind(new IPEndPoint(address, 0));
        SendBurst(socket.LocalEndPoint!);
        var count = 0;
        for (var buffer = new byte[16]; socket.Available > 0; count++)
            socket.Receive(buffer);
        return count;
    }

    private static void SendBurst(EndPoint target)
    {
        const byte UnconnectedMessageHeader = 9;
        using var sender = new Socket(target.AddressFamily, SocketType.Dgram, ProtocolType.Udp);
        for (var i = 0; i < Datagrams; i++)
            sender.SendTo([UnconnectedMessageHeader, 0], target);
    }

    private static bool CanUseIPv6()
    {
        try
        {
            using var probe = new UdpClient(new IPEndPoint(IPAddress.IPv6Loopback, 0));
            return true;
        }
        catch (SocketException)
        {
            return false;
        }
    }
}
