/*
 * Funnels messages from two transports into one shared TopicFiles, which several threads may call
 * at once. Start opens the port and adds the component to the world; OnCreated then registers the
 * HTTP handlers and starts AcceptAsync on the thread pool. Each accepted socket gets its own
 * ReceiveAsync loop, which reads one datagram after another, lets ReadDatagram cut out topic and
 * value, and appends the value. A malformed datagram or a refused topic ends just that connection.
 */
using System.Buffers.Binary;
using System.Net;
using System.Net.Sockets;
using System.Text;

/// <summary>
/// A stand-in for the log daemon and the report collectors. It receives the servers' logs and analytics over TCP, and the
/// clients' error reports and offline analytics over HTTP, and stores them in <see cref="TopicFiles"/>.
/// </summary>
public sealed class LogReceiver : Component
{
    public const string ClientErrorTopic = "client-errors";
    public const string OfflineAnalyticsTopic = "offline-analytics";

    /// <summary>
    /// Caps the size that a sender may claim, size field included, at 1,048,576 bytes, because the
    /// buffer is allocated before the data arrives.
    /// </summary>
    private const int MaxDatagramBytes = 1 << 20;

    private static readonly Logger logger = Logging.GetLogger(typeof(LogReceiver));

    private readonly Backend backend;
    private readonly TcpListener listener;

    private LogReceiver(Backend backend, TcpListener listener, TopicFiles files)
    {
        this.backend = backend;
        this.listener = listener;
        Files = files;
    }

    public TopicFiles Files { get; }

    /// <summary>The value for "doryPort" in a server's configuration.</summary>
    public int Port => ((IPEndPoint)listener.LocalEndpoint).Port;

    public string ClientErrorUrl => UrlOf(ClientErrorTopic);

    public string OfflineAnalyticsUrl => UrlOf(OfflineAnalyticsTopic);

    /// <summary>Starts to listen, in the current world. Port 0 takes a free port.</summary>
    /// <exception cref="SocketException">The port cannot be opened.</exception>
    public static LogReceiver Start(Backend backend, int port, string folder)
    {
        var listener = new TcpListener(backend.Address, port);
        // Opened before the component exists, so a failure leaves nothing in the world.
        listener.Start();
        var receiver = new LogReceiver(backend, listener, new TopicFiles(folder));
        World.Current.Add(new SceneObject("Log receiver") { Components = [receiver] });
        return receiver;
    }

    protected override void OnCreated()
    {
        foreach (var topic in (string[])[ClientErrorTopic, OfflineAnalyticsTopic])
            backend.WebServer.AddPostHandler("/" + topic, request => Files.TryAppend(topic, Encoding.UTF8.GetBytes(request.Body)));
        _ = Task.Run(AcceptAsync);
    }

    protected override void OnDestroyed()
    {
        // Ends the accept loop. Connections that are already open last until their next message,
        // which the closed files refuse, so that ReceiveAsync drops them.
        listener.Dispose();
        Files.Close();
    }

    /// <summary>Parses a datagram without its size field.</summary>
    /// <exception cref="ArgumentOutOfRangeException">A length points outside the datagram.</exception>
    private static string ReadDatagram(ReadOnlySpan<byte> rest, out ReadOnlySpan<byte> value)
    {
        // The fields must be taken in this order, as each Take moves rest past what it returns.
        // The API key decides whether a partition key follows.
        var apiKey = BinaryPrimitives.ReadInt16BigEndian(Take(ref rest, DoryConnection.API_KEY_FIELD_SIZE));
        Take(ref rest, DoryConnection.API_VERSION_FIELD_SIZE + DoryConnection.FLAGS_FIELD_SIZE);
        if (apiKey == DoryConnection.PARTITION_KEY_API_KEY)
            Take(ref rest, DoryConnection.PARTITION_KEY_FIELD_SIZE);
        else if (apiKey != DoryConnection.ANY_PARTITION_API_KEY)
            throw new InvalidDataException($"Unknown API key {apiKey}");

        var topicSize = BinaryPrimitives.ReadInt16BigEndian(Take(ref rest, DoryConnection.TOPIC_SIZE_FIELD_SIZE));
        var topic = Encoding.UTF8.GetString(Take(ref rest, topicSize));
        Take(ref rest, DoryConnection.TIMESTAMP_FIELD_SIZE);
        var keySize = BinaryPrimitives.ReadInt32BigEndian(Take(ref rest, DoryConnection.KEY_SIZE_FIELD_SIZE));
        Take(ref rest, keySize);
        var valueSize = BinaryPrimitives.ReadInt32BigEndian(Take(ref rest, DoryConnection.VALUE_SIZE_FIELD_SIZE));
        value = Take(ref rest, valueSize);
        return topic;
    }

    /// <summary>
    /// Cuts bytes off the front: with 10 left, a length of 4 returns the first 4 and leaves 6. A
    /// negative or too large length throws, which makes ReceiveAsync close the connection.
    /// </summary>
    private static ReadOnlySpan<byte> Take(scoped ref ReadOnlySpan<byte> rest, int length)
    {
        var taken = rest[..length];
        rest = rest[length..];
        return taken;
    }

    private string UrlOf(string topic) => $"http://{backend.Address}:{backend.WebServer.Server!.Port}/{topic}";

    private async Task AcceptAsync()
    {
        try
        {
            // Connections are not awaited, so a slow sender does not delay the next one.
            while (true)
                _ = ReceiveAsync(await listener.AcceptSocketAsync());
        }
        catch (Exception exception) when (exception is SocketException or ObjectDisposedException or InvalidOperationException)
        {
            logger.Log($"The log receiver has stopped: {exception.Message}");
        }
    }

    private async Task ReceiveAsync(Socket socket)
    {
        await using var stream = new NetworkStream(socket, ownsSocket: true);
        var sizeField = new byte[DoryConnection.SIZE_FIELD_SIZE];
        try
        {
            // A sender that closes between two datagrams ends the loop quietly. One that stops
            // inside a datagram makes ReadExactlyAsync throw, which is logged.
            while (await stream.ReadAtLeastAsync(sizeField, sizeField.Length, throwOnEndOfStream: false) == sizeField.Length)
            {
                var size = BinaryPrimitives.ReadInt32BigEndian(sizeField);
                // The size counts its own field, which has already been read, so that length is
                // subtracted below.
                if (size is < DoryConnection.ANY_PARTITION_FIXED_SIZE or > MaxDatagramBytes)
                    throw new InvalidDataException($"A datagram cannot have {size} bytes");

                var datagram = new byte[size - sizeField.Length];
                await stream.ReadExactlyAsync(datagram);
                // ReadDatagram runs first and sets value, which is then passed as the second
                // argument.
                if (!Files.TryAppend(ReadDatagram(datagram, out var value), value))
                    throw new InvalidDataException("The topic is not accepted");
            }
        }
        catch (Exception exception) when (exception is IOException or InvalidDataException or ArgumentOutOfRangeException)
        {
            logger.LogWarning($"Closed a log connection: {exception.Message}");
        }
    }
}
