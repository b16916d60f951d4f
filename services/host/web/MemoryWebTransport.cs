using System.Net;
using System.Security.Cryptography.X509Certificates;

namespace Tarvel.Infrastructure;

/// <summary>
/// WebSockets between worlds that one thread steps, for tests. A message is queued at its receiver inside
/// <see cref="IWebSocketChannel.Send(string)"/>, or later if <see cref="ChooseDelay"/> is set, so every run is the same. There is no
/// TLS and no size limit.
/// </summary>
public sealed class MemoryWebTransport : IWebSocketTransport
{
    private readonly Dictionary<int, WebSocketServer> servers = [];
    private readonly List<Endpoint> clients = [];
    private int nextFreePort = 40000;
    private double now;

    /// <summary>Sees every message before it is delivered. Returning false loses it.</summary>
    public Func<Message, bool>? Filter { get; set; }

    /// <summary>Replaces the text of every message that is delivered, to play a peer that answers unexpectedly.</summary>
    public Func<string, string>? Rewrite { get; set; }

    /// <summary>Returns how many seconds a message takes. It never overtakes another of its connection. Null delivers at once.</summary>
    public Func<double>? ChooseDelay { get; set; }

    /// <summary>Delivers the delayed messages that are due.</summary>
    public void Step(double seconds)
    {
        now += seconds;
        foreach (var client in clients.ToArray())
        {
            client.DeliverDue();
            client.Peer!.DeliverDue();
        }
    }

    public IWebListener Listen(WebSocketServer server, IPAddress address, int port, X509Certificate2? certificate)
    {
        if (port == 0)
            port = nextFreePort++;
        return servers.TryAdd(port, server) ? new Listener(this, port) : throw new IOException("Address already in use");
    }

    public IWebSocketChannel Connect(Uri url, X509Certificate2? authority, IWebSocketReceiver receiver)
    {
        var client = new Endpoint(this, url.Port, isClient: true, receiver);
        if (servers.GetValueOrDefault(url.Port)?.CreateSession(url.AbsolutePath) is not { } session)
        {
            client.Close(new CloseEventArgs(CloseEventArgs.Abnormal, "Connection refused"));
            return client;
        }
        client.Peer = new Endpoint(this, url.Port, isClient: false, session) { Peer = client };
        clients.Add(client);
        session.OnOpen(client.Peer);
        receiver.OnOpen(client);
        return client;
    }

    /// <summary>Breaks every connection to a port, or all connections. New ones can be made.</summary>
    public void Cut(int? port = null)
    {
        foreach (var client in clients.FindAll(client => port is null || client.Port == port))
            client.Close(new CloseEventArgs(CloseEventArgs.Abnormal, "The link was cut"));
    }

    /// <param name="Port">The port that the connection was made to.</param>
    /// <param name="IsFromClient">True if the side that connected sent it.</param>
    public readonly record struct Message(int Port, bool IsFromClient, string Text);

    private sealed class Listener(MemoryWebTransport transport, int port) : IWebListener
    {
        public int Port => port;

        public void Dispose() => transport.servers.Remove(port);
    }

    private sealed class Endpoint(MemoryWebTransport transport, int port, bool isClient, IWebSocketReceiver receiver) : IWebSocketChannel
    {
        private readonly TaskCompletionSource closed = new();
        private readonly Queue<(double Time, string Text)> delayed = new();

        public Endpoint? Peer { get; set; }

        public int Port => port;

        public Task Closed => closed.Task;

        private IWebSocketReceiver Receiver => receiver;

        public void Send(Func<string> createText) => Send(createText());

        public void Send(string text)
        {
            if (Closed.IsCompleted || transport.Filter?.Invoke(new Message(port, isClient, text)) == false)
                return;

            // The filter may have cut the link.
            if (Closed.IsCompleted)
                return;
            delayed.Enqueue((transport.now + (transport.ChooseDelay?.Invoke() ?? 0), transport.Rewrite?.Invoke(text) ?? text));
            DeliverDue();
        }

        public void DeliverDue()
        {
            while (delayed.TryPeek(out var message) && message.Time <= transport.now)
                Peer!.Receiver.OnText(delayed.Dequeue().Text);
        }

        public void Close(CloseEventArgs close)
        {
            if (!closed.TrySetResult())
                return;
            transport.clients.Remove(this);
            receiver.OnClose(close);
            Peer?.Close(close);
        }
    }
}
