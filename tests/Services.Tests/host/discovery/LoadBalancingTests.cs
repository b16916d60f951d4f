public class LoadBalancingTests : HostTest
{
    [Fact]
    public void AKeyAdmitsOneLoginForTenMinutes()
    {
        var server = Cluster.StartServer();
        var peer = ConnectToServices(server);
        var client = new
        {
            latitude = (double?)null,
            longitude = 1.5,
            geoIpIsoCountryCode = "NZ",
        };
        var keys = ((int[])[2, 1, 2]).Select(version => (string)Ask(peer, "getAccessKey", version, client)["result"]!).ToArray();

        Cluster.SkipTime(TimeSpan.FromDays(1));
        Cluster.Step(seconds: 597.5);
        Consume(keys[0]).ShouldBe(new AccessKeyData(1.5, null, "NZ", false));
        Consume(keys[0]).ShouldBeNull();
        Consume(keys[1]).ShouldBe(new AccessKeyData(null, null, null, false));
        Cluster.Step(seconds: 1.1);
        Consume(keys[2]).ShouldBeNull();

        AccessKeyData? Consume(string key) => server.Get(() => LoadBalancing.Instance.ConsumeAccessKeyIfAllowed(key));
    }

    [Fact]
    public void AFloodOfRequestsPushesOutTheOldestKeys()
    {
        var server = Cluster.StartServer();
        var services = server.Services.JsonRpcServer;
        var keys = new List<string>();
        server.Do(() =>
        {
            for (var i = 0; i <= LoadBalancing.MaxKeys; i++)
                services.SimulateRequest("getAccessKey", 1, parameters: null, (_, key) => keys.Add((string)key!));

            LoadBalancing.Instance.ConsumeAccessKeyIfAllowed(keys[0]).ShouldBeNull();
            LoadBalancing.Instance.ConsumeAccessKeyIfAllowed(keys[1]).ShouldNotBeNull();
        });
    }
}
