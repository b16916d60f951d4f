public class NetworkServiceConnectionTests : HostTest
{
    private readonly TestServer server;
    private readonly NetworkTallyService client;
    private readonly List<TallyResult> results = [];
    private ScriptedService service = null!;

    public NetworkServiceConnectionTests()
    {
        server = Cluster.StartServer(_ => TallyWiring.Type.UseFixedEndpoint((service = new ScriptedService()).Url));
        client = (NetworkTallyService)server.Services.GetService<TallyService>()!;
    }

    [Theory]
    [InlineData(""" "result": { "total": "5" } """, TallyResult.Success)]
    [InlineData(""" "result": { "total": 5 }, "error": { "code": 1 } """, TallyResult.Success)]
    [InlineData(""" "error": { "code": 1 } """, TallyResult.BelowZero)]
    [InlineData(""" "result": "unexpected" """, TallyResult.Failed)]
    [InlineData(""" "error": null """, TallyResult.Failed)]
    [InlineData(""" "error": "unexpected" """, TallyResult.Failed)]
    public void EveryReplyEndsInOneCallback(string members, TallyResult expected)
    {
        Add();
        service.Answer("add", members);
        service.Answer("add", members);
        Cluster.Advance(20);
        results.ShouldBe([expected]);
    }

    [Fact]
    public void AReplyAfterTheTimeOutIsDroppedAndItsKeysMasked()
    {
        Add();
        Cluster.SkipTime(TimeSpan.FromDays(1));
        Cluster.Advance(13.3);
        results.ShouldBeEmpty();
        Cluster.Advance(1.5);
        results.ShouldBe([TallyResult.Failed]);
        Cluster.Errors.ShouldHaveSingleItem().ShouldEndWith("10005: Request timed out");

        service.Answer("add", """ "result": { "writeKey": "WRITE-KEY" } """);
        service.Answer("add", """ "result": "WRITE-KEY" """);
        Cluster.Step();
        results.Count.ShouldBe(1);
        Cluster.LogLines.Count(line => line.Contains("Could not find replyCallback")).ShouldBe(2);
        ShouldNeverHaveLogged("WRITE-KEY");
    }

    [Fact]
    public void ALostLinkFailsPendingCallsAndIsVerifiedAgain()
    {
        Add();
        Cluster.Web.Cut();
        Cluster.Step();
        server.Get(server.Services.IsReadyForLogin).ShouldBeFalse();
        server.Do(() => client.Add("gold", 1, (result, _) => results.Add(result)));
        results.ShouldBe([TallyResult.Failed, TallyResult.NotConnected]);

        Cluster.Advance(4);
        client.IsConnected.ShouldBeFalse();
        Cluster.Advance(1.2);
        server.Get(server.Services.IsReadyForLogin).ShouldBeTrue();
        Add();
        service
            .Received.Select(message => $"{message["method"]}{message["id"]}")
            .ShouldBe(["_verifyenvironment", "add1", "_verifyenvironment", "add2"]);
    }

    [Fact]
    public void AShutdownFailsPendingCallsWithoutLogging()
    {
        Add();
        server.Stop();
        results.ShouldBe([TallyResult.Failed]);
        Cluster.Errors.ShouldBeEmpty();
    }

    [Fact]
    public void ConnectionEventsRunInTheirOrderEvenIfOneThrows()
    {
        List<string> events = [];
        client.OnNextConnected += () => events.Add("next");
        client.OnEachReconnection += () => throw new InvalidOperationException();
        client.OnEachReconnectionAndImmediatelyIfConnected += () => events.Add("each");
        client.OnNextConnectedOrImmediately += () => events.Add("now");
        for (var cut = 0; cut < 2; cut++)
        {
            Cluster.Web.Cut();
            Cluster.Advance(6);
        }
        events.ShouldBe(["each", "now", "each", "next", "each"]);
    }

    private void Add()
    {
        server.Do(() => client.Add("gold", 1, (result, _) => results.Add(result)));
        Cluster.Step();
    }
}
