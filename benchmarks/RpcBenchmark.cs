using System.Diagnostics;
using System.Net;
using System.Net.WebSockets;
using System.Text;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Hosting;
using Microsoft.AspNetCore.Http;
using Newtonsoft.Json.Linq;
using Tarvel.Infrastructure;

/// <summary>JSON-RPC calls over one TLS WebSocket, against a bare echo of the same text with as many messages in flight.</summary>
internal static class RpcBenchmark
{
    private const int InFlight = 1024;
    private const int FrameRate = 1000;
    private const int Rounds = 3;
    private const string RawMessage =
        """{"jsonrpc":"2.0","method":"echo","version":1,"id":123456,"params":{"gameId":1,"profileType":"User","puid":"ABCD2345"}}""";
    private static readonly TimeSpan RoundTime = TimeSpan.FromSeconds(3);

    public static void Run()
    {
        // The two take turns and the best round of each counts, so that warming up and other work on the machine matter less.
        double raw = 0;
        double calls = 0;
        for (var round = 0; round < Rounds; round++)
        {
            raw = Math.Max(raw, MeasureEchoAsync().GetAwaiter().GetResult());
            calls = Math.Max(calls, MeasureCalls());
        }
        Figures.Print("raw_echoes_per_second", Math.Round(raw));
        Figures.Print("calls_per_second", Math.Round(calls));
        Figures.Print("share_of_raw", calls / raw);
    }

    private static double MeasureCalls()
    {
        using var serverWorld = new World(new Clock(runsByItself: true) { TargetRate = FrameRate });
        var rpc = new JsonRpcServer(TestKeys.Environment);
        rpc.RegisterRequestHandler("echo", currentVersion: 1, static (_, parameters, _, reply) => reply(error: null, parameters));
        var server = serverWorld.Add(new SceneObject()).Add<WebSocketServer>();
        server.CreateServer("Benchmark", IPAddress.Loopback, listenPort: 0, TestKeys.Certificate);
        server.AddJsonWebSocketService("/", rpc);
        server.StartServer();
        var endpoint = new NetworkServiceConfig.NetworkService { fixedEndpointUrl = $"wss://127.0.0.1:{server.Server!.Port}" };
        var serverThread = new Thread(() => MainLoop.Run(serverWorld));
        serverThread.Start();

        using var world = new World(new Clock(runsByItself: true));
        using var current = world.Enter();
        var connection = new JsonRpcConnection(discoveryService: null, endpoint, TestKeys.Environment, specifiedInstance: null);
        var answered = 0;
        var watch = new Stopwatch();
        Action<RpcError?, JToken?> onReply = null!;
        onReply = (error, _) =>
        {
            if (error is not null)
                return;
            answered++;
            Call();
        };
        connection.OnDisconnected += () => watch.Start();
        connection.OnConnected += () =>
        {
            watch.Start();
            for (var call = 0; call < InFlight; call++)
                Call();
        };
        while (watch.Elapsed < RoundTime)
        {
            connection.Update();
            MainLoop.Sleep(1.0 / FrameRate);
        }
        var rate = answered / watch.Elapsed.TotalSeconds;

        connection.Close();
        serverWorld.Application.Quit();
        serverThread.Join();
        return rate;

        void Call() =>
            connection.SendRequest(
                "echo",
                version: 1,
                new JObject
                {
                    ["gameId"] = 1,
                    ["profileType"] = "User",
                    ["puid"] = "ABCD2345",
                },
                timeoutSeconds: 15,
                onReply
            );
    }

    private static async Task<double> MeasureEchoAsync()
    {
        var builder = WebApplication.CreateEmptyBuilder(new WebApplicationOptions());
        builder
            .WebHost.UseKestrelCore()
            .ConfigureKestrel(kestrel => kestrel.Listen(IPAddress.Loopback, 0, port => port.UseHttps(TestKeys.Certificate)));
        await using var server = builder.Build();
        server.UseWebSockets();
        server.Run(EchoAsync);
        await server.StartAsync();

        using var socket = new ClientWebSocket();
        using var http = new HttpMessageInvoker(SocketWebTransport.CreateHandler(TestKeys.Authority));
        await socket.ConnectAsync(new Uri(server.Urls.First().Replace("https", "wss")), http, CancellationToken.None);
        using var window = new SemaphoreSlim(InFlight);
        var watch = Stopwatch.StartNew();
        var sending = Task.Run(async () =>
        {
            var message = Encoding.UTF8.GetBytes(RawMessage);
            while (watch.Elapsed < RoundTime)
            {
                await window.WaitAsync();
                await socket.SendAsync(message, WebSocketMessageType.Text, endOfMessage: true, CancellationToken.None);
            }
            await socket.CloseOutputAsync(WebSocketCloseStatus.NormalClosure, "", CancellationToken.None);
        });

        var echoed = 0;
        var buffer = new byte[4096].AsMemory();
        while (await socket.ReceiveAsync(buffer, CancellationToken.None) is { MessageType: WebSocketMessageType.Text } part)
        {
            if (!part.EndOfMessage)
                continue;
            echoed++;
            window.Release();
        }
        await sending;
        return echoed / watch.Elapsed.TotalSeconds;
    }

    private static async Task EchoAsync(HttpContext context)
    {
        using var socket = await context.WebSockets.AcceptWebSocketAsync();
        var buffer = new byte[4096].AsMemory();
        while (await socket.ReceiveAsync(buffer, CancellationToken.None) is { MessageType: WebSocketMessageType.Text } part)
            await socket.SendAsync(buffer[..part.Count], WebSocketMessageType.Text, part.EndOfMessage, CancellationToken.None);
        await socket.CloseOutputAsync(WebSocketCloseStatus.NormalClosure, "", CancellationToken.None);
    }
}
