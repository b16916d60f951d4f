using System.Net;
using System.Net.Sockets;

public enum DoryConnectionType
{
    UNIX_DATAGRAM_SOCKET,
    UNIX_STREAM_SOCKET,
    TCP_SOCKET,
    MOCK,
}

/// <summary>
/// The client of Dory, the daemon that passes logs and analytics on to Kafka. Any thread may send. Sending never waits
/// and never throws: what the socket does not take is dropped.
/// </summary>
public sealed partial class DoryConnection : IDisposable
{
    /// <summary>In milliseconds.</summary>
    public const long RECONNECT_INTERVAL = 5000;

    private const string SendFailed = "Error sending message to Dory - will attempt to reconnect";
    private static readonly TimeSpan ConnectTimeout = TimeSpan.FromSeconds(2);

    private readonly World world = World.Current;

    // Nothing is logged while this is held: the log hook takes its own lock and then sends through here.
    private readonly Lock socketLock = new();
    private DoryConnectionType connectionType;
    private string? fileName;
    private string? hostName;
    private int portNumber;
    private Socket? socket;
    private Task<Socket>? connecting;
    private bool needsReconnect;

    /// <summary>In <see cref="Clock.RealTime"/>.</summary>
    private double nextReconnectAttempt;

    /// <summary>The end of a datagram of which a stream socket took only the start. It must go out before any other.</summary>
    private ReadOnlyMemory<byte> unsent;

    /// <summary>Connects in the given way, with the arguments that it needs. An unknown way is the mock.</summary>
    public void ConnectTo(DoryConnectionType type, string? fileName, string? hostName, int portNumber)
    {
        switch (type)
        {
            case DoryConnectionType.UNIX_DATAGRAM_SOCKET:
                ConnectToUnixDatagramSocket(fileName);
                break;
            case DoryConnectionType.UNIX_STREAM_SOCKET:
                ConnectToUnixStreamSocket(fileName);
                break;
            case DoryConnectionType.TCP_SOCKET:
                ConnectToTCP(hostName, portNumber);
                break;
            default:
                ConnectToMock();
                break;
        }
    }

    /// <summary>Connects, waiting two seconds at most. If this throws, <see cref="Service"/> keeps trying.</summary>
    public void ConnectToUnixDatagramSocket(string? fileName)
    {
        this.fileName = fileName;
        ConnectNow(DoryConnectionType.UNIX_DATAGRAM_SOCKET);
    }

    /// <inheritdoc cref="ConnectToUnixDatagramSocket"/>
    public void ConnectToUnixStreamSocket(string? fileName)
    {
        this.fileName = fileName;
        ConnectNow(DoryConnectionType.UNIX_STREAM_SOCKET);
    }

    /// <inheritdoc cref="ConnectToUnixDatagramSocket"/>
    public void ConnectToTCP(string? hostName, int portNumber)
    {
        this.hostName = hostName;
        this.portNumber = portNumber;
        ConnectNow(DoryConnectionType.TCP_SOCKET);
    }

    /// <summary>Drops every message from now on.</summary>
    public void ConnectToMock()
    {
        Close();
        connectionType = DoryConnectionType.MOCK;
    }

    public void SendMessage(string? topic, byte[]? value) =>
        SendMessage(topic, world.Clock.UtcNow.ToUnixTimeMilliseconds(), key: null, value);

    /// <param name="timestamp">In Unix milliseconds.</param>
    public void SendMessage(string? topic, long timestamp, byte[]? key, byte[]? value)
    {
        if (connectionType == DoryConnectionType.MOCK)
            return;
        try
        {
            SendMessageRaw(createAnyPartitionDatagram(topic!, timestamp, key, value));
        }
        catch (Exception exception)
        {
            LogError($"Error sending message to Dory on topic: {topic}", exception);
        }
    }

    /// <summary>Sends a datagram that is framed already.</summary>
    public void SendMessageRaw(byte[] message)
    {
        Exception? failure;
        lock (socketLock)
        {
            if (needsReconnect)
                return;
            failure = socket is null ? null : Write(message);
            if (socket is not null && failure is null)
                return;

            // Marked before anything is logged, so that the log line below is dropped when it comes back here.
            MarkDown();
        }
        if (failure is null)
            world.Log.Write(LogType.Warning, SendFailed);
        else
            LogError(SendFailed, failure);
    }

    /// <summary>Reconnects, on a pool thread, when that is due. Call it once per frame.</summary>
    public void Service()
    {
        Exception? failure = null;
        lock (socketLock)
        {
            if (!needsReconnect)
            {
                // A failure here shows again in the next send, which reports it.
                if (!unsent.IsEmpty)
                    Write(message: default);
            }
            else if (connecting is null)
            {
                if (world.Clock.RealTime > nextReconnectAttempt)
                    connecting = world.Compute(Connect);
            }
            else if (connecting.IsCompleted)
            {
                failure = connecting.Exception?.GetBaseException();
                socket = failure is null ? connecting.Result : null;
                needsReconnect = failure is not null;
                ScheduleReconnect();
                connecting = null;
            }
        }
        if (failure is not null)
            LogError("Failed to connect to Dory", failure);
    }

    /// <summary>Closes the socket and stops reconnecting.</summary>
    public void Close()
    {
        lock (socketLock)
        {
            MarkDown();
            needsReconnect = false;
            connecting?.ContinueWith(static attempt => attempt.Result.Dispose(), TaskContinuationOptions.OnlyOnRanToCompletion);
            connecting = null;
        }
    }

    public void Dispose() => Close();

    private void ConnectNow(DoryConnectionType type)
    {
        lock (socketLock)
        {
            connectionType = type;
            MarkDown();
        }
        var connected = Connect();
        lock (socketLock)
        {
            socket = connected;
            needsReconnect = false;
        }
    }

    private Socket Connect()
    {
        using var timeout = new CancellationTokenSource(ConnectTimeout);
        var endpoint =
            connectionType == DoryConnectionType.TCP_SOCKET ? LookUpHost(timeout.Token) : new UnixDomainSocketEndPoint(fileName!);
        var socketType = connectionType == DoryConnectionType.UNIX_DATAGRAM_SOCKET ? SocketType.Dgram : SocketType.Stream;
        var created = new Socket(endpoint.AddressFamily, socketType, ProtocolType.Unspecified);
        try
        {
            created.ConnectAsync(endpoint, timeout.Token).AsTask().GetAwaiter().GetResult();
            created.Blocking = false;
            return created;
        }
        catch
        {
            created.Dispose();
            throw;
        }
    }

    private EndPoint LookUpHost(CancellationToken cancel)
    {
        var addresses = Dns.GetHostAddressesAsync(hostName!, AddressFamily.InterNetwork, cancel).WaitAsync(cancel).GetAwaiter().GetResult();
        return new IPEndPoint(addresses.FirstOrDefault() ?? throw new IOException($"Failed to look up host name: {hostName}"), portNumber);
    }

    /// <summary>Writes what the socket takes now. Returns the error if the link is broken, otherwise null.</summary>
    private SocketException? Write(ReadOnlyMemory<byte> message)
    {
        var error = SocketError.Success;
        if (!unsent.IsEmpty)
            unsent = unsent[socket!.Send(unsent.Span, SocketFlags.None, out error)..];
        if (unsent.IsEmpty && !message.IsEmpty && socket!.Send(message.Span, SocketFlags.None, out error) is > 0 and var sent)
            unsent = message[sent..];

        var costsOnlyThisMessage = error is SocketError.WouldBlock or SocketError.MessageSize or SocketError.NoBufferSpaceAvailable;
        return error == SocketError.Success || costsOnlyThisMessage ? null : new SocketException((int)error);
    }

    private void MarkDown()
    {
        socket?.Dispose();
        socket = null;
        unsent = default;
        needsReconnect = true;
        ScheduleReconnect();
    }

    private void ScheduleReconnect() => nextReconnectAttempt = world.Clock.RealTime + RECONNECT_INTERVAL / 1000.0;

    private void LogError(string text, Exception exception)
    {
        world.Log.Write(LogType.Error, text);
        world.Log.Exception(exception);
    }
}
