public class MirrorTests
{
    public static TheoryData<int> Seeds => [.. Enumerable.Range(1, 4)];

    [Theory]
    [MemberData(nameof(Seeds))]
    public void MirrorsThatJoinAtAnyTimeStayEqual(int seed)
    {
        var random = new Random(seed);
        using var network = new TestNetwork(() => [new Bag(isServer: true)], () => [new Bag(isServer: false)]);
        for (var frame = 0; frame < 400; frame++)
        {
            if (network.Clients.Count < 4 && random.Next(40) == 0)
                network.Join();
            foreach (var client in network.Clients)
                client.DoOnServer<Bag>(bag =>
                {
                    for (var left = random.Next(8); left > 0; left--)
                        bag.Change(random);
                });
            network.Step();
            network.Errors.ShouldBeEmpty();
            foreach (var client in network.Clients)
            {
                client
                    .Get<Bag>()
                    .Describe(withSecrets: true)
                    .ShouldBe(client.GetOnServer<Bag>().Describe(withSecrets: true), $"frame {frame}");
                foreach (var other in network.Clients)
                    if (other != client)
                        client
                            .See<Bag>(other)
                            .Describe(withSecrets: false)
                            .ShouldBe(other.GetOnServer<Bag>().Describe(withSecrets: false), $"frame {frame}");
            }
        }
    }

    private sealed class AcceptingLoginHandler : NetworkLoginHandler
    {
        private sealed class AcceptedResult : NetworkLoginResult
        {
            public void Serialise(NetworkWriter writer) { }

            public void Deserialise(NetworkReader reader) { }
        }

        public override void HandleLogin(NetworkConnection connection, NetworkReader reader, Action<NetworkLoginResult> onResult)
        {
            NetworkServer.Instance.CreateNetworkEntityForPlayer(connection, null);
            onResult(new AcceptedResult());
        }
    }

    // Uses a real server's rate and delays, because visibility once failed only when two players joined together.
    [Theory]
    [MemberData(nameof(Seeds))]
    public void AllPlayersSeeEachOtherThroughRandomJoinsAndLeaves(int seed)
    {
        var random = new Random(seed);
        using var network = new TestNetwork(() => [new Bag(isServer: true)], () => [new Bag(isServer: false)], new AcceptingLoginHandler());
        network.Server.defaultRebuildObserverFrequency = 20;
        network.Wire.Delay = 0.02;
        for (var i = 0; i < 5; i++)
            network.Connect();
        for (var round = 0; round < 20; round++)
        {
            for (var frame = random.Next(15); frame >= 0; frame--)
            {
                foreach (var client in network.Clients)
                {
                    using var _ = client.World.Enter();
                    if (client.Client.PlayerNetworkEntity is null && client.Client.IsConnected && random.Next(4) == 0)
                        client.Client.Login(writer => writer.Write(true), _ => { });
                    else if (client.Client.IsConnected && random.Next(20) == 0)
                        client.Client.Disconnect(DisconnectReason.CLIENT_LOGOUT);
                    else if (!client.Client.IsConnected && random.Next(3) == 0)
                        client.Client.Connect("127.0.0.1", TestNetwork.Port, (_, _) => { });
                }
                using (network.World.Enter())
                    network.Server.RunOnNetworkBehaviour<Bag>(bag => bag.Change(random));
                network.Step();
            }
            network.Step(15);
            network.Errors.ShouldBeEmpty($"round {round}");
            var players = network.Clients.Where(client => client.Client.PlayerNetworkEntity is not null).ToArray();
            foreach (var client in players)
            foreach (var other in players)
                if (client != other)
                    client
                        .See<Bag>(other)
                        .Describe(withSecrets: false)
                        .ShouldBe(other.GetOnServer<Bag>().Describe(withSecrets: false), $"round {round}");
        }
    }
}
