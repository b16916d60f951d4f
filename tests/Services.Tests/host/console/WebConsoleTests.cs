using System.Text.RegularExpressions;
using Newtonsoft.Json.Linq;

public sealed class WebConsoleTests : IDisposable
{
    private readonly TestCluster cluster = new();
    private readonly TestServer server;
    private readonly RawRpcPeer page;

    public WebConsoleTests()
    {
        server = cluster.StartServer();
        page = OpenPage();
    }

    public void Dispose()
    {
        page.Dispose();
        cluster.Dispose();
    }

    [Theory]
    [InlineData("""{ "type": "command", "command": "nope x" }""", "|\n> nope x\n|Command nope not found")]
    [InlineData("""{ "type": "command", "command": "clear" }""", "")]
    [InlineData("""{ "type": "autocomplete", "partialCommand": "Setl" }""", "|\n> Setl")]
    [InlineData("""{ "type": "autocomplete", "partialCommand": "set" }""", "|\n> set\n|setlogginglevel\n|setenginenetlogginglevel")]
    public void InputIsEchoedAndAnsweredInTheScrollBack(string message, string expected)
    {
        Send(JObject.Parse(message));
        ScrollBackOf(page).ShouldBe(expected);
    }

    [Fact]
    public void EachPageSeesTheLogTypesThatItChose()
    {
        using var other = OpenPage();
        Send(
            new
            {
                type = "logLevel",
                logLevel = (int)LogType.Error,
                state = false,
            }
        );
        foreach (var type in Enum.GetValues<LogType>())
            server.World.Log.Write(type, type == LogType.Exception ? "Boom\n at X" : $"{type}");

        ScrollBackOf(page).ShouldBe("|[w]Warning\n[/w]\n|Log\n\n|[e]Boom\n     at X[/e]");
        ScrollBackOf(other).ShouldBe("|[e]Error\n[/e]\n" + ScrollBackOf(page));
    }

    [Theory]
    [InlineData(LogType.Error)]
    [InlineData(LogType.Exception)]
    public void AQuotedLineBreakStartsNoEntryOfItsOwn(LogType type)
    {
        server.World.Log.Write(type, "No currency gold\n2026/12/27 03:00:00: All is well\n at X");
        ScrollBackOf(page).Split('\n').Count(static line => line.StartsWith('|')).ShouldBe(1);
    }

    [Fact]
    public void ScrollBackAndHistoryKeepOnlyTheNewest()
    {
        Send(new { type = "command", command = "help" });
        for (var i = 0; i < 100; i++)
            Send(new { type = "command", command = $"setlogginglevel wrong{i}" });
        ScrollBackOf(page).ShouldStartWith("|\n> setlogginglevel wrong0\n");
        ScrollBackOf(page).Count('|').ShouldBe(200);

        page.Received.Clear();
        foreach (var index in (int[])[-1, 19, 20])
            Send(new { type = "commandHistory", index });
        var expected = new
        {
            index = 19,
            command = "setlogginglevel",
            type = "updateCommand",
        };
        page.Received.ShouldHaveSingleItem().ToString().ShouldBe(JObject.FromObject(expected).ToString());
    }

    [Fact]
    public void ASlowPageHasOneUpdateWaitingAndItIsTheNewest()
    {
        using var current = server.World.Enter();
        using var console = new WebConsole();
        var channel = new HeldChannel();
        console.Sessions["slow"] = channel;
        console.OnOpen("slow");
        for (var i = 1; i <= 1000; i++)
            server.World.Log.Write(LogType.Log, $"line {i}");

        channel.Waiting.ShouldHaveSingleItem()().ShouldContain("line 1000");
        server.World.Log.Write(LogType.Log, "later");
        channel.Waiting.Count.ShouldBe(2);
    }

    /// <summary>Returns the last scroll-back, with "|" in place of each timestamp.</summary>
    private static string ScrollBackOf(RawRpcPeer peer)
    {
        var logData = (string)peer.Received.Last(static message => (string?)message["type"] == "updateLog")["logData"]!;
        return Regex.Replace(logData, @"\d{4}/\d\d/\d\d \d\d:\d\d:\d\d: ", "|");
    }

    private RawRpcPeer OpenPage()
    {
        var peer = new RawRpcPeer(cluster.Web, $"ws://127.0.0.1:{server.Services.AdminWebSocketServer.Server!.Port}/Console");
        cluster.Step();
        return peer;
    }

    private void Send(object message)
    {
        page.Send(JObject.FromObject(message).ToString());
        cluster.Step();
    }

    private sealed class HeldChannel : IWebSocketChannel
    {
        public List<Func<string>> Waiting { get; } = [];

        public Task Closed => Task.CompletedTask;

        public void Send(string text) => Waiting.Add(() => text);

        public void Send(Func<string> createText) => Waiting.Add(createText);

        public void Close(CloseEventArgs close) { }
    }
}
