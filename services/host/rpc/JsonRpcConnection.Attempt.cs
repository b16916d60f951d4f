using System.Collections.Concurrent;
using System.Diagnostics.CodeAnalysis;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Tarvel.Infrastructure;

public sealed partial class JsonRpcConnection
{
    public enum SocketState
    {
        Connecting,
        Open,
        Closing,
        Closed,
    }

    /// <summary>One socket, from the start of connecting to its close. Network threads fill it, and the main thread reads it.</summary>
    private sealed class Attempt : IWebSocketReceiver
    {
        private const int MaxMessageBytes = 16 << 20;
        private const int MaxQueuedMessages = 200_000;

        private readonly ConcurrentQueue<JObject> incomingMsgQueue = new();
        private readonly string verification;
        private readonly IWebSocketChannel? channel;
        private volatile bool hasOpened;
        private volatile CloseEventArgs? closeEvent;
        private bool isClosing;

        public Attempt(IWebSocketTransport transport, string endpoint, NetworkEnvironment environment, string verification)
        {
            this.verification = verification;
            if (Uri.TryCreate(endpoint, UriKind.Absolute, out var url))
                channel = transport.Connect(url, environment.Authority, this);
            else
                OnClose(new CloseEventArgs(CloseEventArgs.Abnormal, "The endpoint is not a URL"));
        }

        public bool HasOpened => hasOpened;

        public CloseEventArgs? CloseEvent => closeEvent;

        public bool HasReportedOpen { get; set; }

        public bool HasReportedClose { get; set; }

        public int IncomingCount => incomingMsgQueue.Count;

        public SocketState State =>
            closeEvent is not null ? SocketState.Closed
            : isClosing ? SocketState.Closing
            : hasOpened ? SocketState.Open
            : SocketState.Connecting;

        public bool TryTakeMessage([NotNullWhen(true)] out JObject? message) => incomingMsgQueue.TryDequeue(out message);

        public bool TrySend(Func<string> createText)
        {
            if (State != SocketState.Open)
                return false;
            channel!.Send(createText);
            return true;
        }

        /// <summary>Starts to close. The task completes when everything that was queued has been sent.</summary>
        public Task Close(string reason)
        {
            isClosing = true;
            channel?.Close(new CloseEventArgs(CloseEventArgs.GoingAway, reason));
            return hasOpened ? channel!.Closed : Task.CompletedTask;
        }

        public void OnOpen(IWebSocketChannel opened)
        {
            // Queued before the socket counts as open, because the peer drops everything that comes before it.
            opened.Send(verification);
            hasOpened = true;
        }

        public ValueTask<bool> CanReceiveAsync(int messageBytes) =>
            new(messageBytes <= MaxMessageBytes && incomingMsgQueue.Count < MaxQueuedMessages);

        public void OnText(string text)
        {
            try
            {
                incomingMsgQueue.Enqueue(Json.ParseObject(text));
            }
            catch (JsonException)
            {
                // The protocol drops what is not one JSON object. The request, if there was one, times out.
            }
        }

        public void OnClose(CloseEventArgs close) => closeEvent = close;
    }
}
