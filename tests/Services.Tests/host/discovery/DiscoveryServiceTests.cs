using Newtonsoft.Json.Linq;
using static Tarvel.Infrastructure.NetworkServiceConfig;

public class DiscoveryServiceTests : HostTest
{
    private const NetworkServiceType Sought = NetworkServiceType.LOADBALANCER;

    private readonly TestServer server;
    private ScriptedService discovery = null!;

    public DiscoveryServiceTests()
    {
        server = Cluster.StartServer(
            _ => NetworkServiceType.DISCOVERY.UseFixedEndpoint((discovery = new ScriptedService()).Url),
            waitsForServices: false
        );
        Cluster.StepUntil(() => discovery.Calls("register").Count == 1);
    }

    private DiscoveryService Client => server.Services.DiscoveryService!;

    [Fact]
    public void AFailedRegistrationIsRepeatedAfterFiveSeconds()
    {
        discovery.Answer("register", """ "error": { "code": 3, "message": "Busy" } """);
        Cluster.Advance(4.8);
        discovery.Calls("register").Count.ShouldBe(1);
        Cluster.Advance(20);
        discovery.Calls("register").Count.ShouldBe(2);

        Register();
        Client.GetOurInstanceId().ShouldBe(9007199254740993);
        discovery.Calls("heartbeat").ShouldHaveSingleItem()["params"]!["instanceId"].ShouldBe(new JValue("9007199254740993"));
    }

    [Fact]
    public void AStaleInstanceIsPreferredToOneThatKeepsFailing()
    {
        Register(Instance(1, "1.2.0", ageSeconds: 12), Instance(2, "1.0.0", ageSeconds: 0), Instance(3, "2.0.0", ageSeconds: 0));
        Chosen().ShouldBe([2]);
        Client.TryGetInstance(2, out var fresh).ShouldBeTrue();
        for (var failure = 0; failure < 3; failure++)
            Client.RecordConnectionFailure(fresh);
        Chosen().ShouldBe([1]);
        Client.RecordConnectionSuccess(fresh);
        Chosen().ShouldBe([2]);
    }

    [Fact]
    public void EqualInstancesShareTheLoadUntilTheTableIsStale()
    {
        Register(Instance(1, "1.0.0", ageSeconds: 0), Instance(2, "1.0.0", ageSeconds: 0));
        Chosen().ShouldBe([1, 2]);
        var page = JObject.Parse(System.Text.Encoding.UTF8.GetString(server.GetAdminPage("/discovery/status").Content));
        page["LOADBALANCER"]!["1.0.0"]!.Select(instance => (int)instance["instanceId"]!).ShouldBe([1, 2]);

        discovery.Server.StopServer();
        Cluster.Advance(10.5);
        Chosen().ShouldBeEmpty();
        Client.IsInstanceAvailable(2).ShouldBeTrue();
    }

    private JProperty Instance(long id, string version, int ageSeconds)
    {
        var lastHeartbeat = Cluster.UtcNow.AddSeconds(-ageSeconds).ToUnixTimeMilliseconds();
        return new JProperty(
            $"{id}",
            JObject.FromObject(
                new
                {
                    appType = Sought,
                    appVersion = version,
                    lastHeartbeat,
                }
            )
        );
    }

    private void Register(params JProperty[] instances)
    {
        discovery.Answer("register", $$""" "result": { "instanceId": "9007199254740993", "serviceStatus": {{new JObject(instances)}} } """);
        Cluster.Step(3);
    }

    private long[] Chosen() =>
        server.Get(() =>
            Enumerable.Range(0, 50).Select(_ => Client.Query(Sought, "^1.0.0")?.instanceId).OfType<long>().Distinct().Order().ToArray()
        );
}
