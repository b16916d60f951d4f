/// <summary>
/// Hostile clients that send random bytes, and real messages that were truncated, extended or changed. An honest player keeps
/// playing meanwhile and must not be affected.
/// </summary>
public sealed class Fuzzer : IDisposable
{
    private const int Strangers = 8;

    private readonly Random random;
    private readonly TestNetwork network = new(
        () => [new FuzzTarget(), new Bag(isServer: true)],
        () => [new FuzzTarget(), new Bag(isServer: false)]
    );
    private readonly TestClient honest;
    private readonly MalformedMessages malformed;
    private readonly Stranger[] strangers;
    private int answers;

    public Fuzzer(int seed)
    {
        random = new Random(seed);
        honest = network.Join();
        using (honest.World.Enter())
            malformed = new MalformedMessages(random, honest.Client.PlayerNetworkEntity!);
        strangers = [.. Enumerable.Range(0, Strangers).Select(_ => new Stranger(network))];
    }

    /// <summary>How many connections the server has ended.</summary>
    public int Dropped { get; private set; }

    /// <summary>Sends this many messages. Throws as soon as the honest player or the server is affected.</summary>
    public void Send(int messages)
    {
        for (var sent = 0; sent < messages; )
        {
            foreach (var stranger in strangers)
            {
                if (!stranger.IsConnected)
                {
                    Dropped++;
                    stranger.Connect();
                }
                for (var i = 0; i < 12 && sent < messages; i++, sent++)
                    stranger.Send(random.Next(20) == 0 ? 1 : 0, malformed.Next());
            }
            honest.DoOnServer<Bag>(bag => bag.Change(random));
            honest.Do<FuzzTarget>(door =>
                door.Ask(sent, answer => answers += answer == sent ? 1 : throw new InvalidDataException("A wrong answer"))
            );
            network.Step();
            network.Errors.Clear();
            foreach (var stranger in strangers)
                stranger.Listen();
        }
        network.Step(3);
        if (answers == 0 || honest.Get<Bag>().Describe(true) != honest.GetOnServer<Bag>().Describe(true))
            throw new InvalidOperationException("The honest player's copy is not right");
    }

    public void Dispose() => network.Dispose();

    /// <summary>A raw connection that does not use our client code.</summary>
    private sealed class Stranger
    {
        private readonly TestNetwork network;
        private readonly int hostId;
        private int connectionId;

        public Stranger(TestNetwork network)
        {
            this.network = network;
            hostId = network.Wire.AddHost(network.Server.NetworkConfig, maxConnections: 1);
            Connect();
        }

        public bool IsConnected { get; private set; }

        public void Connect()
        {
            connectionId = network.Wire.Connect(hostId, "", TestNetwork.Port, null, out _);
            IsConnected = true;
        }

        public void Send(int channel, ReadOnlySpan<byte> packet) => network.Wire.Send(hostId, connectionId, channel, packet);

        public void Listen()
        {
            Span<byte> buffer = stackalloc byte[ConnectionConfig.MaxFragmentedSize];
            while (network.Wire.Receive(hostId, buffer) is { Type: not NetworkEventType.Nothing } happened)
                if (happened.Type == NetworkEventType.DisconnectEvent)
                    IsConnected = false;
        }
    }
}
