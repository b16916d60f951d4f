using System.Net;
using System.Net.Sockets;

public sealed class PrivateBrokerTests
{
    [Fact]
    public void AKilledBrokerLeavesNoListenerBehind()
    {
        using var broker = new PrivateBroker();
        var ports = Enumerable.Range(broker.Endpoint.AmqpPort, count: 3).ToList();
        ports.ShouldAllBe(port => IsListening(port));
        broker.ListQueues().ShouldBeEmpty();

        broker.Kill();

        ports.ShouldAllBe(port => !IsListening(port));
    }

    private static bool IsListening(int port)
    {
        using var client = new TcpClient();
        try
        {
            client.Connect(IPAddress.Loopback, port);
            return true;
        }
        catch (SocketException)
        {
            return false;
        }
    }
}
