using System.Net;
using System.Security.Cryptography.X509Certificates;

namespace Tarvel.Infrastructure;

/// <summary>Opens WebSockets: <see cref="SocketWebTransport"/> over the network, <see cref="MemoryWebTransport"/> in tests.</summary>
public interface IWebSocketTransport
{
    /// <summary>Starts to accept sessions and page requests for <paramref name="server"/>. Port 0 takes a free port.</summary>
    /// <param name="certificate">Null listens without TLS.</param>
    /// <exception cref="IOException">The port cannot be opened.</exception>
    IWebListener Listen(WebSocketServer server, IPAddress address, int port, X509Certificate2? certificate);

    /// <summary>Starts to connect. The attempt always ends in <see cref="IWebSocketReceiver.OnClose"/>, whether it opened or not.</summary>
    /// <param name="authority">The authority that must have signed the peer's certificate. Null uses the system's, and checks the name.</param>
    IWebSocketChannel Connect(Uri url, X509Certificate2? authority, IWebSocketReceiver receiver);
}

/// <summary>An open port. Disposing it closes the port.</summary>
public interface IWebListener : IDisposable
{
    int Port { get; }
}

/// <summary>The sending side of one WebSocket. Any thread may call it, it never blocks, and messages keep their order.</summary>
public interface IWebSocketChannel
{
    /// <summary>Completes when the socket has closed.</summary>
    Task Closed { get; }

    void Send(string text);

    /// <summary>Sends a text that is built later, on the writer's thread.</summary>
    void Send(Func<string> createText);

    /// <summary>Closes the socket after the queued messages have been sent.</summary>
    void Close(CloseEventArgs close);
}

/// <summary>Receives the events of one WebSocket, one at a time, on any thread.</summary>
public interface IWebSocketReceiver
{
    void OnOpen(IWebSocketChannel channel);

    /// <summary>Asked repeatedly while a message arrives. False closes the socket.</summary>
    ValueTask<bool> CanReceiveAsync(int messageBytes);

    void OnText(string text);

    void OnClose(CloseEventArgs close);
}

/// <summary>The transport that a world uses.</summary>
public sealed class WebTransport
{
    public IWebSocketTransport Current { get; set; } = new SocketWebTransport();
}
