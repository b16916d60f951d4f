using System.Collections.Concurrent;
using System.Security.Cryptography.X509Certificates;
using Newtonsoft.Json.Linq;

/// <summary>A WebSocket client that sends any text and keeps what it receives, for testing a JSON-RPC server from outside.</summary>
public sealed class RawRpcPeer : IWebSocketReceiver, IDisposable
{
    private readonly IWebSocketChannel channel;
    private volatile bool hasOpened;

    public RawRpcPeer(IWebSocketTransport transport, string url, X509Certificate2? authority = null) =>
        channel = transport.Connect(new Uri(url), authority, this);

    public bool HasOpened => hasOpened;

    /// <summary>Null while the socket is open or opening.</summary>
    public CloseEventArgs? Close { get; private set; }

    public ConcurrentQueue<JObject> Received { get; } = new();

    public void Send(string text) => channel.Send(text);

    public void Verify(string? name, string? key)
    {
        var message = JsonRpcConnection.CreateBaseMessageObject("_verifyenvironment", version: 1);
        message["params"] = JObject.FromObject(new { environment = new { name, key } });
        Send(message.ToString());
    }

    public void Request(string method, int id = 1, int version = 1, object? parameters = null)
    {
        var message = JsonRpcConnection.CreateBaseMessageObject(method, version);
        message["id"] = id;
        if (parameters is not null)
            message["params"] = JToken.FromObject(parameters);
        Send(message.ToString());
    }

    public void Dispose() => channel.Close(new CloseEventArgs(CloseEventArgs.Normal, ""));

    void IWebSocketReceiver.OnOpen(IWebSocketChannel opened) => hasOpened = true;

    ValueTask<bool> IWebSocketReceiver.CanReceiveAsync(int messageBytes) => new(true);

    void IWebSocketReceiver.OnText(string text) => Received.Enqueue(Json.ParseObject(text));

    void IWebSocketReceiver.OnClose(CloseEventArgs close) => Close = close;
}
