using Newtonsoft.Json;

namespace Tarvel.Infrastructure;

/// <summary>One session of a <see cref="WebSocketServer"/>. Parses on the network thread, and limits what waits for the main thread.</summary>
internal sealed class ThreadSafeWebSocketBehaviour<T>(
    WebSocketServer server,
    MainThreadWebSocketBehaviour<T> mainThreadBehaviour,
    Func<string, T> converter
) : IWebSocketReceiver
{
    private const int MaxQueuedMessagesOfFullSize = 8;
    private const int MaxUntrustedBytes = 16 << 10;

    /// <summary>Counted on top of each message's text, so that a flood of tiny messages is limited too.</summary>
    private const int OverheadBytes = 256;

    private readonly string id = Guid.NewGuid().ToString("N");
    private IWebSocketChannel? channel;
    private volatile bool isTrusted;
    private int queuedBytes;

    public void OnOpen(IWebSocketChannel channel)
    {
        this.channel = channel;
        mainThreadBehaviour.Sessions[id] = channel;
        server.QueueOpen(() => mainThreadBehaviour.OnOpen(id));
    }

    public async ValueTask<bool> CanReceiveAsync(int messageBytes)
    {
        if (!isTrusted && Volatile.Read(ref queuedBytes) + messageBytes > MaxUntrustedBytes)
        {
            // The message that verifies the session may still be queued. Read no more until the main thread has seen it.
            var decided = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
            server.QueueMessage(() =>
            {
                isTrusted = mainThreadBehaviour.IsTrusted(id);
                decided.SetResult();
            });
            await Task.WhenAny(decided.Task, server.Stopped);
            if (!isTrusted)
                return false;
        }
        var maxBytes = mainThreadBehaviour.MaxMessageBytes;
        return messageBytes <= maxBytes && Volatile.Read(ref queuedBytes) + messageBytes <= MaxQueuedMessagesOfFullSize * maxBytes;
    }

    public void OnText(string text)
    {
        T message;
        try
        {
            message = converter(text);
        }
        catch (JsonException)
        {
            return;
        }

        var size = text.Length + OverheadBytes;
        Interlocked.Add(ref queuedBytes, size);
        server.QueueMessage(() =>
        {
            Interlocked.Add(ref queuedBytes, -size);
            mainThreadBehaviour.OnMessage(id, text, message);
        });
    }

    public void OnClose(CloseEventArgs close)
    {
        if (channel is null)
            return;
        mainThreadBehaviour.Sessions.TryRemove(id, out _);
        server.QueueClose(() => mainThreadBehaviour.OnClose(id, close));
    }
}
