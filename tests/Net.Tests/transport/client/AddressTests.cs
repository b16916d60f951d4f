using System.Net;

public sealed class AddressTests : IDisposable
{
    private readonly TestNetwork network = new(static () => [], static () => []);
    private readonly TestClient client;
    private readonly List<NetworkError> results = [];

    public AddressTests()
    {
        client = network.Connect();
        using (client.World.Enter())
            client.Client.Disconnect(DisconnectReason.CLIENT_LOGOUT);
        client.World.Get<NetworkTransport>().LookUp = static host => Array.ConvertAll(host.Split(), IPAddress.Parse);
        network.Wire.SilentAddresses.UnionWith(["192.0.2.1", "2001:db8::1"]);
    }

    public void Dispose() => network.Dispose();

    [Theory]
    [InlineData("127.0.0.1 192.0.2.1", NetworkError.Ok)]
    [InlineData("2001:db8::1 192.0.2.1 127.0.0.1", NetworkError.Ok)]
    [InlineData("2001:db8::1 192.0.2.1", NetworkError.Timeout)]
    public void AddressesAreTriedUntilOneAnswers(string addresses, NetworkError result)
    {
        Connect(addresses);
        network.Step(frames: 60, seconds: 1);

        results.ShouldBe([result]);
        client.Client.IsConnected.ShouldBe(result == NetworkError.Ok);
    }

    [Fact]
    public void ANewAttemptEndsTheOneBefore()
    {
        Connect("2001:db8::1 127.0.0.1");
        network.Step(frames: 2);
        Connect("192.0.2.1");
        network.Step(frames: 60, seconds: 1);

        results.ShouldBe([NetworkError.WrongOperation, NetworkError.Timeout]);
        client.Client.IsConnected.ShouldBeFalse();
    }

    private void Connect(string addresses)
    {
        using var current = client.World.Enter();
        client.Client.Connect(addresses, TestNetwork.Port, (error, _) => results.Add(error));
    }
}
