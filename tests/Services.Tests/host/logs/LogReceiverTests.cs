using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using System.Text;
using Newtonsoft.Json.Linq;

public sealed class LogReceiverTests : IDisposable
{
    private readonly TestCluster cluster = new();
    private readonly TestBackend backend;
    private readonly LogReceiver receiver;
    private readonly string folder;

    public LogReceiverTests()
    {
        backend = cluster.StartBackend();
        folder = Path.Combine(backend.World.Application.PersistentFolder!, "logs");

        // The backend of a cluster in memory has a fixed port, so the receiver is given a free one.
        receiver = backend.Get(() => LogReceiver.Start(backend.Backend, port: 0, folder));
    }

    public void Dispose() => cluster.Dispose();

    [Fact]
    public void TheLogsAndAnalyticsOfALoginAndAMatchReachTheirTopics()
    {
        var server = StartServer();
        var ada = cluster.StartHeadlessPlayer(server, "Ada");
        var lobbyId = ada.StartPracticeMatch();
        ada.Concede();
        ada.PlayToEnd();

        var events = WaitForMessage("analytics-high", "CloseMatch").Select(static message => (string)message["objectName"]!).ToList();
        events
            .Intersect(["Login", "JoinMatch", "StartMatch", "CloseMatch"])
            .ShouldBe(["Login", "JoinMatch", "StartMatch", "CloseMatch"], ignoreOrder: true);
        var logs = WaitForMessage("graylog", lobbyId.id!);
        logs.ShouldAllBe(static log => (string?)log["version"] == "1.1" && (string?)log["_app"] == "duskmire-digital-tcg-server");
        logs.ShouldContain(static log => log["short_message"]!.ToString().Contains("login", StringComparison.OrdinalIgnoreCase));
    }

    [Fact]
    public void AShutdownReportsEachMatchAsClosedOnce()
    {
        var server = StartServer();
        var ada = cluster.StartHeadlessPlayer(server, "Ada");
        ada.StartPracticeMatch();
        ada.Concede();
        var match = server.Matches.Single();
        cluster.AdvanceUntil(() => match.HasFinished);

        // The server runs on while it saves, and its next frame finds a finished match without players.
        var isSaving = true;
        server.Do(() =>
        {
            ServerShutdown.Instance.IsReadyToShutdown += () => !isSaving;
            ServerShutdown.Instance.RequestShutdown();
        });
        cluster.Advance(seconds: 1);
        match.IsClosed.ShouldBeTrue();
        server.Do(match.CloseMatch);
        server.Do(static () => BIMessage.SendMessage("LastEvent", static _ => { }));

        WaitForMessage("analytics-high", "LastEvent").Count(static message => (string?)message["objectName"] == "CloseMatch").ShouldBe(1);
        isSaving = false;
    }

    [Fact]
    public void AClientsReportIsStoredAsOneLine()
    {
        var request = new WebPageRequest("POST", new Uri(receiver.ClientErrorUrl).AbsolutePath) { Body = "{\n\"level\": 3\n}" };
        var serving = backend.Backend.WebServer.ServeAsync(request);
        cluster.Step();

        ((int)WaitForMessage(LogReceiver.ClientErrorTopic, "level").ShouldHaveSingleItem()["level"]!).ShouldBe(3);
        serving.IsFaulted.ShouldBeFalse();
    }

    [Fact]
    public void OtherUsersCannotReadTheFilesNorThoseOfAnEarlierVersion()
    {
        Assert.SkipWhen(OperatingSystem.IsWindows(), "Files have no Unix rights there");
        using var logs = new TempFolder();
        File.WriteAllText(Path.Combine(logs.FullName, "earlier.jsonl"), "");

        new TopicFiles(logs.FullName).TryAppend("new", "{}"u8).ShouldBeTrue();

        Directory
            .GetFiles(logs.FullName)
            .Select(static file => new FileInfo(file).UnixFileMode)
            .ShouldBe([UnixFileMode.UserRead | UnixFileMode.UserWrite, UnixFileMode.UserRead | UnixFileMode.UserWrite]);
    }

    [Fact]
    public void AHostileSenderIsClosedAndWritesNothing()
    {
        var value = Encoding.UTF8.GetBytes("{}");
        var lyingLength = DoryConnection.createAnyPartitionDatagram("fine", timestamp: 0, key: null, value);
        lyingLength[^3] = 200;
        byte[][] attacks =
        [
            DoryConnection.createAnyPartitionDatagram("../escaped", timestamp: 0, key: null, value),
            lyingLength,
            [0x7F, 0, 0, 0],
        ];

        foreach (var attack in attacks)
        {
            using var socket = Connect();
            socket.Send(attack);
            socket.Receive(new byte[1]).ShouldBe(0);
        }
        using var honest = Connect();
        honest.Send(DoryConnection.createPartitionKeyDatagram(partitionKey: 7, "fine", timestamp: 0, key: [1], value));

        WaitForMessage("fine", "{}").ShouldHaveSingleItem();
        Directory.GetFiles(Path.GetDirectoryName(folder)!, "*.jsonl", SearchOption.AllDirectories).ShouldHaveSingleItem();
    }

    private TestServer StartServer() =>
        cluster.StartServer(world =>
        {
            SecretWatch.LogEverything(world);
            var config = ServerSystemConfig.Instance;
            config.doryConnectionType = DoryConnectionType.TCP_SOCKET;
            config.doryAddress = "127.0.0.1";
            config.doryPort = receiver.Port;
        });

    private Socket Connect()
    {
        var socket = new Socket(SocketType.Stream, ProtocolType.Tcp) { ReceiveTimeout = 60_000 };
        socket.Connect(IPAddress.Loopback, receiver.Port);
        return socket;
    }

    /// <summary>Waits until a topic has a message that contains a text, and returns all its messages.</summary>
    private List<JObject> WaitForMessage(string topic, string text)
    {
        var waited = Stopwatch.StartNew();
        while (waited.Elapsed < TimeSpan.FromSeconds(60))
        {
            var lines = receiver.Files.ReadLines(topic);
            if (Array.Exists(lines, line => line.Contains(text)))
                return [.. lines.Select(JObject.Parse)];
            cluster.Step();
            MainLoop.Sleep(0.005);
        }
        throw new TimeoutException($"{topic} never got '{text}'");
    }
}
