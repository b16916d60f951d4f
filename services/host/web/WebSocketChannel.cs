using System.Buffers;
using System.Net.WebSockets;
using System.Text;
using System.Threading.Channels;

namespace Tarvel.Infrastructure;

/// <summary>Runs one real WebSocket: a reader loop, and a writer loop with one ordered, bounded queue.</summary>
internal sealed class WebSocketChannel(IWebSocketReceiver receiver) : IWebSocketChannel, IDisposable
{
    private const int MaxQueuedBytes = 64 << 20;
    private const int AssumedMessageBytes = 512;
    private const int ReadBufferBytes = 4096;
    private static readonly TimeSpan CloseTimeout = TimeSpan.FromSeconds(15);

    private readonly Channel<Outgoing> outgoing = Channel.CreateUnbounded<Outgoing>(new() { SingleReader = true });
    private readonly TaskCompletionSource closed = new(TaskCreationOptions.RunContinuationsAsynchronously);
    private readonly CancellationTokenSource abort = new();
    private readonly Lock closeLock = new();
    private CloseEventArgs? closeReason;
    private long queuedBytes;

    public Task Closed => closed.Task;

    public void Send(string text) => Enqueue(new Outgoing(text, CreateText: null));

    public void Send(Func<string> createText) => Enqueue(new Outgoing(Text: null, createText));

    public void Close(CloseEventArgs close)
    {
        lock (closeLock)
        {
            if (closeReason is not null)
                return;
            closeReason = close;
            outgoing.Writer.TryComplete();

            // A peer that neither reads nor answers the close frame must not keep the socket.
            abort.CancelAfter(close.Code == CloseEventArgs.Abnormal ? TimeSpan.Zero : CloseTimeout);
        }
    }

    public void Dispose() => abort.Dispose();

    /// <summary>Opens the socket and runs it until it has closed. Never throws.</summary>
    public async Task RunAsync(Func<CancellationToken, Task<WebSocket>> open)
    {
        WebSocket? socket = null;
        var writing = Task.CompletedTask;
        try
        {
            socket = await open(abort.Token);
            receiver.OnOpen(this);
            writing = WriteAsync(socket);
            await ReadAsync(socket);
        }
        catch (Exception exception)
        {
            CloseAfter(exception);
        }
        await writing;
        socket?.Dispose();
        Dispose();
        receiver.OnClose(closeReason!);
        closed.SetResult();
    }

    private void Enqueue(Outgoing message)
    {
        if (Interlocked.Add(ref queuedBytes, message.Size) > MaxQueuedBytes)
            Close(new CloseEventArgs(CloseEventArgs.Abnormal, "The peer does not read what is sent to it"));
        else
            outgoing.Writer.TryWrite(message);
    }

    private async Task WriteAsync(WebSocket socket)
    {
        // Aborting the socket ends a pending read or write, and is cheaper than a token on each of them.
        abort.Token.Register(socket.Abort);
        try
        {
            await foreach (var message in outgoing.Reader.ReadAllAsync())
            {
                var text = message.Text ?? message.CreateText!();
                var buffer = ArrayPool<byte>.Shared.Rent(Encoding.UTF8.GetByteCount(text));
                var length = Encoding.UTF8.GetBytes(text, buffer);
                await socket.SendAsync(buffer.AsMemory(0, length), WebSocketMessageType.Text, endOfMessage: true, CancellationToken.None);
                ArrayPool<byte>.Shared.Return(buffer);
                Interlocked.Add(ref queuedBytes, -message.Size);
            }
            if (closeReason!.Code != CloseEventArgs.Abnormal)
                await socket.CloseOutputAsync((WebSocketCloseStatus)closeReason.Code, closeReason.Reason, CancellationToken.None);
        }
        catch (Exception exception)
        {
            CloseAfter(exception);
        }
    }

    private async Task ReadAsync(WebSocket socket)
    {
        var message = new ArrayBufferWriter<byte>(ReadBufferBytes);
        var isDiscarding = false;
        while (true)
        {
            var part = await socket.ReceiveAsync(message.GetMemory(ReadBufferBytes), CancellationToken.None);
            if (part.MessageType == WebSocketMessageType.Close)
            {
                var hasCode = socket.CloseStatus is not (null or WebSocketCloseStatus.Empty);
                Close(new CloseEventArgs(hasCode ? (int)socket.CloseStatus! : CloseEventArgs.Normal, socket.CloseStatusDescription ?? ""));
                return;
            }
            if (isDiscarding || part.MessageType == WebSocketMessageType.Binary)
                continue;

            message.Advance(part.Count);
            if (!await receiver.CanReceiveAsync(message.WrittenCount))
            {
                // Reading goes on until the peer answers, or it might never see why it was closed.
                Close(new CloseEventArgs(CloseEventArgs.TooBig, "Too much data"));
                isDiscarding = true;
                message = new ArrayBufferWriter<byte>(ReadBufferBytes);
            }
            else if (part.EndOfMessage)
            {
                receiver.OnText(Encoding.UTF8.GetString(message.WrittenSpan));
                message.ResetWrittenCount();
            }
        }
    }

    private void CloseAfter(Exception exception)
    {
        var cause = exception.GetBaseException().Message;

        // .NET reports a failed keep-alive only in the text of its exception.
        var missedPong = cause.Contains("KeepAliveTimeout", StringComparison.Ordinal);
        var reason = missedPong ? "Failed to receive pong frame.  Disconnecting." : cause;
        Close(new CloseEventArgs(CloseEventArgs.Abnormal, reason, missedPong ? null : exception));
    }

    private readonly record struct Outgoing(string? Text, Func<string>? CreateText)
    {
        public int Size => AssumedMessageBytes + (Text?.Length ?? 0);
    }
}
