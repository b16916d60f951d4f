public class HostilityTests
{
    // A million of them: tools/network fuzz 1000000
    [Fact]
    public void MalformedMessagesAffectOnlyTheirSenders()
    {
        using var fuzzer = new Fuzzer(seed: 1);
        fuzzer.Send(messages: 20_000);
        fuzzer.Dropped.ShouldBeGreaterThan(0);
    }

    // With timings: tools/network flood 60
    [Fact]
    public void HonestClientsAreServedDuringAFloodOverUdp()
    {
        using var fuzzer = new UdpFuzzer(seed: 1);
        var attackers = fuzzer.StartAttack();
        for (var round = 0; round < 60 && attackers.Drops < 50; round++)
            fuzzer.Run(seconds: 1);
        attackers.Drops.ShouldBeGreaterThanOrEqualTo(50);
        fuzzer.LogCharacters.ShouldBeLessThan(500_000);
    }

    [Theory]
    [InlineData("Answer")] // without its argument
    [InlineData("NoSuchCall")]
    public void BadCallsWriteFewLinesAndEndTheConnection(string call)
    {
        using var network = new TestNetwork(() => [new FuzzTarget()], () => [new FuzzTarget()]);
        var lines = 0;
        network.World.Log.Written += (_, _, _) => lines++;

        var first = SendBadCalls(count: 50);
        lines.ShouldBe(10);
        first.Client.IsConnected.ShouldBeTrue();

        for (var reconnects = 0; reconnects < 30; reconnects++)
            SendBadCalls(count: 150).Client.IsConnected.ShouldBeFalse();
        lines.ShouldBeLessThan(130);

        TestClient SendBadCalls(int count)
        {
            var client = network.Join();
            using (client.World.Enter())
                for (var i = 0; i < count; i++)
                    client.Client.PlayerNetworkEntity!.NetworkRPC(call, Arguments.Of([]));
            network.Step(3);
            return client;
        }
    }

    [Fact]
    public void AClientSurvivesRandomMessagesFromTheServer()
    {
        const int port = 9999;
        using var network = new TestNetwork(() => [new Bag(isServer: true)], () => [new Bag(isServer: false)]);
        var random = new Random(1);
        var packets = new List<byte[]>();
        network.Wire.PacketSent += packets.Add;
        var ada = network.Join();
        for (var i = 0; i < 50; i++)
        {
            ada.DoOnServer<Bag>(bag => bag.Change(random));
            network.Step();
        }
        var realPackets = packets.ToArray();
        using (ada.World.Enter())
            ada.Client.Disconnect(DisconnectReason.CLIENT_LOGOUT);

        var host = network.Wire.AddHost(network.Server.NetworkConfig, maxConnections: 10, port);
        var buffer = new byte[ConnectionConfig.MaxFragmentedSize];
        var connection = -1;
        var connections = 0;
        for (var frame = 0; frame < 2000; frame++)
        {
            if (!ada.Client.IsConnected)
            {
                using (ada.World.Enter())
                    ada.Client.Connect("127.0.0.1", port, (_, _) => { });
                connections++;
            }
            network.Step();
            while (network.Wire.Receive(host, buffer) is { Type: not NetworkEventType.Nothing } happened)
                if (happened.Type == NetworkEventType.ConnectEvent)
                    connection = happened.ConnectionId;
            for (var i = 0; i < 5; i++)
            {
                var packet = realPackets[random.Next(realPackets.Length)].ToArray();
                if (random.Next(3) > 0)
                    packet[random.Next(packet.Length)] = (byte)random.Next(256);
                network.Wire.Send(host, connection, 0, packet.AsSpan(0, random.Next(3) == 0 ? random.Next(packet.Length) : packet.Length));
            }
        }
        connections.ShouldBeGreaterThan(10);

        using (ada.World.Enter())
            ada.Client.Disconnect(DisconnectReason.CLIENT_LOGOUT);
        using (ada.World.Enter())
            ada.Client.Connect("127.0.0.1", TestNetwork.Port, (_, _) => { });
        network.StepUntil(() => ada.Client.PlayerNetworkEntity != null);
        ada.DoOnServer<Bag>(bag => bag.Change(random));
        network.Step();
        ada.Get<Bag>().Describe(withSecrets: true).ShouldBe(ada.GetOnServer<Bag>().Describe(withSecrets: true));
    }
}
