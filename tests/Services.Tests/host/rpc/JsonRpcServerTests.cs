public class JsonRpcServerTests : HostTest
{
    private readonly TestServer server;

    public JsonRpcServerTests() => server = Cluster.StartServer(_ => Logging.OverrideLoggingLevel = LogType.Log);

    [Theory]
    [InlineData("""{ "method": "getAccessKey", "version": 3, "id": 7 }""", 10003)]
    [InlineData("""{ "method": "getAccessKey", "id": 7 }""", 10003)]
    [InlineData("""{ "method": "requestShutdown", "version": 1, "id": 7 }""", 10004)]
    [InlineData("""{ "method": "_verifyenvironment", "version": 1, "id": 7 }""", 10004)]
    [InlineData("""{ "method": "getAccessKey", "version": 1, "id": 7, "params": null }""", null)]
    [InlineData("""{ "method": "getAccessKey", "version": "new", "id": 7 }""", null)]
    [InlineData("""{ "method": "getAccessKey", "version": 1, "id": "seven" }""", null)]
    [InlineData("""{ "method": "getAccessKey", "version": 1 }""", null)]
    [InlineData("""{ "version": 1, "id": 7 }""", null)]
    public void ABadMessageIsLoggedAndTheSessionGoesOn(string message, int? errorCode)
    {
        var peer = ConnectToServices(server);
        peer.Send(message);
        Cluster.Step();
        peer.Received.Select(reply => ((int)reply["error"]!["code"]!, (int)reply["id"]!))
            .ShouldBe(errorCode is { } code ? [(code, 7)] : []);
        Cluster.Errors.Count.ShouldBe(1);
        Ask(peer, "getAccessKey").ShouldContainKey("result");
    }

    [Theory]
    [InlineData("test", "STRANGER")]
    [InlineData("STRANGER", "test-environment-key")]
    [InlineData("test", null)]
    public void AStrangerGetsNoAnswerAndNoTextIntoTheLog(string name, string? key)
    {
        var peer = ConnectToServices(server, verifies: false);
        peer.Verify(name, key);
        peer.Verify(name, key);
        peer.Request("getAccessKey", parameters: new { text = "STRANGER" });
        peer.Send("""{ "method": "_verifyenvironment", "version": "STRANGER" }""");
        Cluster.Step();
        peer.Received.ShouldBeEmpty();
        Cluster.Errors.ShouldHaveSingleItem().ShouldContain("Invalid network environment name/key supplied: ");
        ShouldNeverHaveLogged("STRANGER");

        peer.Verify(TestKeys.Environment.name, TestKeys.Environment.key);
        Ask(peer, "getAccessKey").ShouldContainKey("result");
    }

    [Fact]
    public void StrangersCannotFillTheLog()
    {
        for (var i = 0; i < 30; i++)
            ConnectToServices(server, verifies: false).Verify("test", "wrong");
        Cluster.Step();
        Cluster.Errors.Count.ShouldBeInRange(1, 10);
    }

    [Theory]
    [InlineData(null)]
    [InlineData("")]
    public void AnEmptyKeyVerifiesNobody(string? word)
    {
        var open = Cluster.StartServer(world => world.Get<HostSecrets>().MonitorWord = word);
        ConnectToMonitor(open, word).Request("requestShutdown");
        Cluster.Step(5);
        open.IsRunning.ShouldBeTrue();
    }

    [Fact]
    public void KeysNeverReachTheLog()
    {
        var environment = new { environment = new { TestKeys.Environment.name, TestKeys.Environment.key } };
        Ask(ConnectToServices(server, verifies: false), "_verifyenvironment", parameters: environment).ShouldContainKey("error");
        var peer = ConnectToServices(server);
        Ask(peer, "_verifyenvironment", parameters: environment);
        Ask(peer, "unknown", parameters: new { lockId = "visible", locks = new[] { new { writeKey = "WRITE-KEY" } } });
        var monitor = ConnectToMonitor(server);
        Ask(monitor, "_verifyenvironment", parameters: new { environment = new { name = TestKeys.MonitorWord } });
        monitor.Verify(TestKeys.MonitorWord, "wrong");
        Cluster.Step();

        Cluster.LogLines.ShouldContain(line => line.Contains("OnMessage") && line.Contains("visible"));
        ShouldNeverHaveLogged("WRITE-KEY");
        ShouldNeverHaveLogged(TestKeys.Environment.key!);
        ShouldNeverHaveLogged(TestKeys.MonitorWord);
    }
}
