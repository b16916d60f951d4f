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

        Cluster.Step(seconds: 599);
        Consume(keys[0]).ShouldBe(new AccessKeyData(1.5, null, "NZ", false));
        Consume(keys[0]).ShouldBeNull();
        Consume(keys[1]).ShouldBe(new AccessKeyData(null, null, null, false));
        Cluster.Step(seconds: 1.1);
        Consume(keys[2]).ShouldBeNull();

        AccessKeyData? Consume(string key) => server.Get(() => LoadBalancing.Instance.ConsumeAccessKeyIfAllowed(key));
    }
}
