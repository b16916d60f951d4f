using System.Collections.Concurrent;
using System.Net;
using System.Security.Cryptography.X509Certificates;
using Newtonsoft.Json.Linq;

namespace Tarvel.Infrastructure;

/// <summary>
/// An HTTP server with pages and WebSocket services. Network threads only queue work; every handler runs on the main
/// thread, once per frame.
/// </summary>
public sealed class WebSocketServer : Component
{
    public const int DefaultMaxMessageBytes = 4 << 20;

    private static readonly Logger logger = Logging.GetLogger(typeof(WebSocketServer));
    private static readonly TimeSpan FlushTimeout = TimeSpan.FromSeconds(5);

    private readonly ConcurrentDictionary<(string Method, string Path), Action<WebPageRequest>> requestHandlers = new();
    private readonly ConcurrentDictionary<string, MainThreadWebSocketBehaviour<JObject>> services = new();
    private readonly Lock queueLock = new();
    private readonly List<Action> openActions = [];
    private readonly List<Action> messageActions = [];
    private readonly List<Action> closeActions = [];
    private readonly List<Action> webRequests = [];
    private readonly List<Action> actionsOfFrame = [];
    private Func<IWebListener>? listen;
    private TaskCompletionSource stopped = new();
    private string? webRoot;

    public string ServerName { get; private set; } = "";

    /// <summary>The open port, or null while the server is not listening.</summary>
    public IWebListener? Server { get; private set; }

    /// <summary>Completes when the server stops, so that no network thread waits for a frame that will not come.</summary>
    internal Task Stopped => stopped.Task;

    /// <summary>Sets where the server will listen. <see cref="StartServer"/> opens the port.</summary>
    /// <param name="certificate">Null listens without TLS.</param>
    public void CreateServer(string serverName, IPAddress listenAddress, int listenPort, X509Certificate2? certificate = null)
    {
        ServerName = serverName;
        listen = () =>
        {
            try
            {
                return World.Get<WebTransport>().Current.Listen(this, listenAddress, listenPort, certificate);
            }
            catch (Exception exception) when (exception is IOException or ArgumentOutOfRangeException)
            {
                throw new IOException($"{serverName} cannot open port {listenPort} on {listenAddress}: {exception.Message}", exception);
            }
        };
    }

    /// <exception cref="IOException">The port cannot be opened.</exception>
    public void StartServer()
    {
        if (Server is not null)
            return;
        stopped = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        Server = (listen ?? throw new InvalidOperationException("Call CreateServer first"))();
    }

    /// <summary>Sends what is still queued, closes every session and then the port.</summary>
    public void StopServer()
    {
        if (Server is not { } listener)
            return;
        Server = null;
        stopped.TrySetResult();
        var close = new CloseEventArgs(CloseEventArgs.GoingAway, "Server Shutting Down");
        Task.WaitAll([.. services.Values.Select(service => service.CloseAll(close))], FlushTimeout);
        listener.Dispose();
    }

    /// <summary>Answers GET requests for exactly this path.</summary>
    public void AddWebHandler(string path, Action<WebPageRequest> onRequest) => AddHandler("GET", path, onRequest);

    /// <summary>Answers POST requests for exactly this path.</summary>
    public void AddPostHandler(string path, Action<WebPageRequest> onRequest) => AddHandler("POST", path, onRequest);

    public void AddJsonWebHandler(string path, Func<JToken> onRequest) => AddWebHandler(path, request => request.WriteJson(onRequest()));

    /// <summary>Serves the files of a folder, as HTML, for the paths that have no handler.</summary>
    public void AddDefaultWebHandler(string rootPath) =>
        webRoot = Path.TrimEndingDirectorySeparator(Path.GetFullPath(rootPath)) + Path.DirectorySeparatorChar;

    public void AddJsonWebSocketService(string path, MainThreadWebSocketBehaviour<JObject> mainThreadBehaviour)
    {
        if (!services.TryAdd(path, mainThreadBehaviour))
            throw new ArgumentException($"{path} has a WebSocket service already", nameof(path));
    }

    /// <summary>Fills in the response to a request. Called on a network thread.</summary>
    public async Task ServeAsync(WebPageRequest request)
    {
        var path = request.Path == "/" && request.Method == "GET" ? "/index.html" : request.Path;
        if (requestHandlers.TryGetValue((request.Method, path), out var handler))
        {
            Enqueue(webRequests, () => RunHandler(handler, request));
            if (await Task.WhenAny(request.Answered, Stopped) != request.Answered)
                request.StatusCode = HttpStatusCode.ServiceUnavailable;
        }
        else if (request.Method == "GET" && (FindFile(path) ?? FindFile(path + ".html")) is { } file)
        {
            request.ContentType = "text/html";
            request.Content = await File.ReadAllBytesAsync(file);
        }
        else
        {
            request.StatusCode = HttpStatusCode.NotFound;
        }
    }

    /// <summary>Returns the receiver of a new session, or null if the path has no service.</summary>
    internal IWebSocketReceiver? CreateSession(string path) =>
        services.TryGetValue(path, out var behaviour) ? new ThreadSafeWebSocketBehaviour<JObject>(this, behaviour, Json.ParseObject) : null;

    internal void QueueOpen(Action action) => Enqueue(openActions, action);

    internal void QueueMessage(Action action) => Enqueue(messageActions, action);

    internal void QueueClose(Action action) => Enqueue(closeActions, action);

    protected override void OnEnabled()
    {
        if (listen is not null)
            StartServer();
    }

    protected override void OnDisabled() => StopServer();

    protected override void OnUpdate()
    {
        // One lock for all four: with a lock each, a message could be taken a frame before its session's opening.
        lock (queueLock)
        {
            foreach (var queue in (ReadOnlySpan<List<Action>>)[openActions, messageActions, closeActions, webRequests])
            {
                actionsOfFrame.AddRange(queue);
                queue.Clear();
            }
        }
        foreach (var action in actionsOfFrame)
            logger.Raise(action);
        actionsOfFrame.Clear();
    }

    private static void RunHandler(Action<WebPageRequest> handler, WebPageRequest request)
    {
        try
        {
            handler(request);
            if (request.IsDeferred)
                return;
        }
        catch (Exception exception)
        {
            logger.LogException(exception);
            request.StatusCode = HttpStatusCode.InternalServerError;
        }
        request.Complete();
    }

    private void AddHandler(string method, string path, Action<WebPageRequest> onRequest)
    {
        if (!requestHandlers.TryAdd((method, path), onRequest))
            throw new ArgumentException($"{path} has a handler already", nameof(path));
    }

    private void Enqueue(List<Action> queue, Action action)
    {
        lock (queueLock)
            queue.Add(action);
    }

    private string? FindFile(string urlPath)
    {
        if (webRoot is null || urlPath.Contains('\0'))
            return null;
        var file = Path.GetFullPath(Path.Join(webRoot, urlPath));
        return file.StartsWith(webRoot, StringComparison.Ordinal) && File.Exists(file) ? file : null;
    }
}
