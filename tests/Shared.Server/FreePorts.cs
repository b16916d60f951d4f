using System.Net;
using System.Net.Sockets;
using System.Security.Cryptography;

/// <summary>Finds ports for a process that must get the same ones again when it is restarted.</summary>
public static class FreePorts
{
    private const int FirstPort = 20000;

    // From here on, Linux hands ports to outgoing connections, which could take one while its process is down.
    private const int FirstEphemeralPort = 32768;

    /// <summary>Returns the first of some consecutive ports that are free on loopback, for TCP and UDP.</summary>
    public static int Find(int count = 1)
    {
        while (true)
        {
            var first = RandomNumberGenerator.GetInt32(FirstPort, FirstEphemeralPort - count);
            if (Enumerable.Range(first, count).All(IsFree))
                return first;
        }
    }

    private static bool IsFree(int port)
    {
        try
        {
            using var probe = new TcpListener(IPAddress.Loopback, port);
            probe.Start();
            using var udpProbe = new UdpClient(new IPEndPoint(IPAddress.Loopback, port));
            return true;
        }
        catch (SocketException)
        {
            return false;
        }
    }
}
