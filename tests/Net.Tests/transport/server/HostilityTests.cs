public class HostilityTests
{
    // A million of them: tools/peer fuzz
    [Fact]
    public void MalformedMessagesCostNobodyButTheirSenders()
    {
        using var fuzzer = new Fuzzer(seed: 1);
        fuzzer.Send(messages: 20_000);
        fuzzer.Dropped.ShouldBeGreaterThan(0);
    }

    [Fact]
    public void AClientOutlivesAServerThatHasGoneMad()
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
        var (connection, connections) = (-1, 0);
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
