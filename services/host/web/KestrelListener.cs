using System.Net;
using System.Net.Sockets;
using System.Security.Cryptography.X509Certificates;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Hosting;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Server.Kestrel.Core;
using Microsoft.Extensions.DependencyInjection;
using Microsoft.Extensions.Hosting;

namespace Tarvel.Infrastructure;

/// <summary>Serves a <see cref="WebSocketServer"/> on one port with Kestrel. Requests from pages of other origins are refused.</summary>
internal sealed class KestrelListener : IWebListener
{
    private const int MaxConnections = 1024;
    private const int MaxBodyBytes = 1 << 20;
    private const int MaxReadAheadBytes = 64 << 10;
    private static readonly TimeSpan PingInterval = TimeSpan.FromSeconds(30);
    private static readonly TimeSpan StopTimeout = TimeSpan.FromSeconds(1);

    private readonly WebSocketServer server;
    private readonly WebApplication application;
    private readonly bool isLoopback;

    public KestrelListener(WebSocketServer server, IPAddress address, int port, X509Certificate2? certificate)
    {
        this.server = server;
        isLoopback = IPAddress.IsLoopback(address);

        var builder = WebApplication.CreateEmptyBuilder(new WebApplicationOptions { ContentRootPath = AppContext.BaseDirectory });
        builder.Services.AddSingleton<IHostLifetime, NoSignalsLifetime>();
        builder.WebHost.UseKestrelCore().UseSockets(static sockets => sockets.MaxReadBufferSize = MaxReadAheadBytes);
        builder.WebHost.ConfigureKestrel(kestrel =>
        {
            kestrel.AddServerHeader = false;
            kestrel.Limits.MaxConcurrentConnections = MaxConnections;
            kestrel.Limits.MaxConcurrentUpgradedConnections = MaxConnections;
            kestrel.Limits.MaxRequestBodySize = MaxBodyBytes;
            kestrel.Listen(
                address,
                port,
                endpoint =>
                {
                    endpoint.Protocols = HttpProtocols.Http1;
                    if (certificate is not null)
                        endpoint.UseHttps(certificate);
                }
            );
        });
        application = builder.Build();
        application.UseWebSockets(new WebSocketOptions { KeepAliveInterval = PingInterval, KeepAliveTimeout = PingInterval });
        application.Run(HandleAsync);
        try
        {
            Task.Run(() => application.StartAsync()).GetAwaiter().GetResult();
        }
        catch (Exception exception) when (exception is IOException or SocketException)
        {
            ((IDisposable)application).Dispose();
            throw new IOException(exception.GetBaseException().Message, exception);
        }
        Port = new Uri(application.Urls.First()).Port;
    }

    public int Port { get; }

    public void Dispose()
    {
        using var timeout = new CancellationTokenSource(StopTimeout);
        Task.Run(() => application.StopAsync(timeout.Token)).GetAwaiter().GetResult();
        ((IDisposable)application).Dispose();
    }

    /// <summary>0.0.0.0 and [::ffff:127.0.0.1] reach a loopback listener too, but browsers send them no Sec-Fetch-Site header.</summary>
    private static bool IsLoopbackHost(string host) =>
        host == "localhost" || (IPAddress.TryParse(host, out var address) && IPAddress.IsLoopback(address) && !address.IsIPv4MappedToIPv6);

    private async Task HandleAsync(HttpContext context)
    {
        if (IsFromOtherOrigin(context.Request))
            context.Response.StatusCode = StatusCodes.Status403Forbidden;
        else if (!context.WebSockets.IsWebSocketRequest)
            await ServePageAsync(context);
        else if (server.CreateSession(context.Request.Path.Value ?? "/") is { } session)
            await new WebSocketChannel(session).RunAsync(_ => context.WebSockets.AcceptWebSocketAsync());
        else
            context.Response.StatusCode = StatusCodes.Status404NotFound;
    }

    private bool IsFromOtherOrigin(HttpRequest request)
    {
        // Images and links carry no Origin header, but browsers mark them with this one.
        if ((string?)request.Headers["Sec-Fetch-Site"] is not (null or "same-origin" or "none"))
            return true;

        // A foreign page can point its own domain at 127.0.0.1, and is then of the same origin as its requests.
        if (isLoopback && !IsLoopbackHost(request.Host.Host))
            return true;

        return (string?)request.Headers.Origin is { } origin
            && !(Uri.TryCreate(origin, UriKind.Absolute, out var url) && url.Authority == request.Host.Value);
    }

    private async Task ServePageAsync(HttpContext context)
    {
        using var body = new StreamReader(context.Request.Body);
        var request = new WebPageRequest(context.Request.Method, context.Request.Path.Value ?? "/")
        {
            Query = context.Request.Query.ToDictionary(static pair => pair.Key, static pair => pair.Value.ToString()),
            Body = await body.ReadToEndAsync(context.RequestAborted),
        };
        await server.ServeAsync(request).WaitAsync(context.RequestAborted);
        context.Response.StatusCode = (int)request.StatusCode;
        context.Response.ContentType = $"{request.ContentType}; charset=utf-8";
        context.Response.ContentLength = request.Content.Length;
        await context.Response.Body.WriteAsync(request.Content, context.RequestAborted);
    }

    /// <summary>Replaces the default lifetime, which would take over SIGTERM and Ctrl-C.</summary>
    private sealed class NoSignalsLifetime : IHostLifetime
    {
        public Task WaitForStartAsync(CancellationToken cancellationToken) => Task.CompletedTask;

        public Task StopAsync(CancellationToken cancellationToken) => Task.CompletedTask;
    }
}
