using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using System.Security.Cryptography;

/// <summary>Finds ports for a process that must get the same ones again when it is restarted.</summary>
public static class FreePorts
{
    private const int FirstPort = 20000;

    // From here on, Linux hands ports to outgoing connections, which could take one while its process is down.
    private const int FirstEphemeralPort = 32768;

    /// <summary>Kept open until this process ends.</summary>
    private static readonly ConcurrentBag<Socket> Reservations = [];

    /// <summary>
    /// Returns the first of some consecutive ports that are free on loopback, for TCP and UDP. No other call on this machine returns
    /// them while this process lives, however long they stay unused.
    /// </summary>
    public static int Find(int count = 1)
    {
        while (true)
        {
            var first = RandomNumberGenerator.GetInt32(FirstPort, FirstEphemeralPort - count);
            if (Enumerable.Range(first, count).All(static port => TryReserve(port) && IsFree(port)))
                return first;
        }
    }

    /// <summary>Only one socket can have an abstract name, and the name is released when its process ends.</summary>
    private static bool TryReserve(int port)
    {
        var reservation = new Socket(AddressFamily.Unix, SocketType.Dgram, ProtocolType.Unspecified);
        try
        {
            reservation.Bind(new UnixDomainSocketEndPoint($"\0duskmire-port-{port}"));
            Reservations.Add(reservation);
            return true;
        }
        catch (SocketException exception) when (exception.SocketErrorCode == SocketError.AddressAlreadyInUse)
        {
            reservation.Dispose();
            return false;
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
