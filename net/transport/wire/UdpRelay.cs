using System.Diagnostics;
using System.Net;
using System.Net.Sockets;

namespace Tarvel;

/// <summary>A UDP proxy between a client and its server that delays, drops and reorders datagrams.</summary>
public sealed class UdpRelay : IDisposable
{
    private const int LongestWait = 20; // milliseconds until it notices that it was disposed

    private readonly Socket toClient = Open();
    private readonly Socket toServer = Open();
    private readonly IPEndPoint server;
    private readonly SimulatorConfig simulator;
    private readonly Random random = new(Seed: 1);
    private readonly PriorityQueue<(byte[] Datagram, bool IsOutgoing), long> waiting = new();
    private readonly byte[] buffer = new byte[65536];
    private readonly Thread thread;
    private volatile bool isDisposed;
    private EndPoint? client;

    public UdpRelay(IPEndPoint server, SimulatorConfig simulator)
    {
        this.server = server;
        this.simulator = simulator;
        thread = new Thread(Run) { IsBackground = true, Name = "UDP relay" };
        thread.Start();
    }

    /// <summary>Where the client connects in place of the server.</summary>
    public IPEndPoint EndPoint => (IPEndPoint)toClient.LocalEndPoint!;

    public void Dispose()
    {
        isDisposed = true;
        thread.Join();
        toClient.Dispose();
        toServer.Dispose();
    }

    private void Run()
    {
        var readable = new List<Socket>(2);
        while (!isDisposed)
        {
            readable.AddRange([toClient, toServer]);
            Socket.Select(readable, null, null, 1000 * MillisecondsToNext());
            foreach (var socket in readable)
                Take(socket);
            readable.Clear();
            while (waiting.TryPeek(out var next, out var due) && due <= Now())
            {
                waiting.Dequeue();
                Pass(next.Datagram, next.IsOutgoing);
            }
        }
    }

    private int MillisecondsToNext() => waiting.TryPeek(out _, out var due) ? (int)Math.Clamp(due - Now(), 0, LongestWait) : LongestWait;

    private void Take(Socket socket)
    {
        EndPoint sender = new IPEndPoint(IPAddress.Any, 0);
        int size;
        try
        {
            size = socket.ReceiveFrom(buffer, ref sender);
        }
        catch (SocketException)
        {
            return; // nobody listens at the other end yet, or any more
        }
        var isOutgoing = socket == toClient;
        if (isOutgoing)
            client = sender;
        if (random.NextDouble() * 100 < simulator.PacketLossPercentage)
            return;
        var delay = isOutgoing
            ? random.Next(simulator.MinOutDelay, simulator.MaxOutDelay + 1)
            : random.Next(simulator.MinInDelay, simulator.MaxInDelay + 1);
        waiting.Enqueue((buffer[..size], isOutgoing), Now() + delay);
    }

    private void Pass(byte[] datagram, bool isOutgoing)
    {
        try
        {
            if (isOutgoing)
                toServer.SendTo(datagram, server);
            else if (client is not null)
                toClient.SendTo(datagram, client);
        }
        catch (SocketException)
        {
            // Datagrams may get lost, so the peers can deal with it.
        }
    }

    private static long Now() => Stopwatch.GetTimestamp() * 1000 / Stopwatch.Frequency;

    private static Socket Open()
    {
        var socket = new Socket(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);
        socket.Bind(new IPEndPoint(IPAddress.Loopback, 0));
        return socket;
    }
}
