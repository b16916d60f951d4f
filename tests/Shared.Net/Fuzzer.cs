using Newtonsoft.Json.Linq;

/// <summary>
/// Strangers who send what no client of ours sends: random bytes, and real messages that were cut, lengthened or
/// changed. An honest player goes on playing meanwhile and must not notice.
/// </summary>
public sealed class Fuzzer : IDisposable
{
    private const int Strangers = 8;

    private readonly Random random;
    private readonly TestNetwork network = new(
        () => [new OpenDoor(), new Bag(isServer: true)],
        () => [new OpenDoor(), new Bag(isServer: false)]
    );
    private readonly TestClient honest;
    private readonly byte[][] realMessages;
    private readonly Stranger[] strangers;
    private int answers;

    public Fuzzer(int seed)
    {
        random = new Random(seed);
        honest = network.Join();
        using (honest.World.Enter())
            realMessages = [.. MakeRealMessages()];
        strangers = [.. Enumerable.Range(0, Strangers).Select(_ => new Stranger(network))];
    }

    /// <summary>How many connections the server has ended.</summary>
    public int Dropped { get; private set; }

    /// <summary>Sends so many messages, and throws as soon as anyone but their senders suffers.</summary>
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
                    stranger.Send(random.Next(20) == 0 ? 1 : 0, MakeMessage());
            }
            honest.DoOnServer<Bag>(bag => bag.Change(random));
            honest.Do<OpenDoor>(door =>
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

    private ReadOnlySpan<byte> MakeMessage()
    {
        var message = random.Next(4) == 0 ? RandomBytes(random.Next(40)) : realMessages[random.Next(realMessages.Length)].ToArray();
        for (var changes = random.Next(4); changes > 0 && message.Length > 0; changes--)
        {
            var place = random.Next(message.Length);
            switch (random.Next(5))
            {
                case 0:
                    message = message[..place];
                    break;
                case 1:
                    message = [.. message, .. RandomBytes(random.Next(20))];
                    break;
                case 2:
                    message[place] = (byte)random.Next(256);
                    break;
                case 3:
                    message[place] ^= (byte)(1 << random.Next(8));
                    break;
                case 4:
                    message.AsSpan(place, Math.Min(4, message.Length - place)).Fill((byte)(random.Next(2) * 255));
                    break;
            }
        }
        return message.AsSpan(0, Math.Min(message.Length, ConnectionConfig.MaxPacketSize));
    }

    private byte[] RandomBytes(int count)
    {
        var bytes = new byte[count];
        random.NextBytes(bytes);
        return bytes;
    }

    private IEnumerable<byte[]> MakeRealMessages()
    {
        var item = new Bag.NamedItem { Name = "nail", Number = 3 };
        yield return Call("TakeItem", item);
        yield return Call("TakeItems", new List<Bag.Item> { item, new() }, new[] { "a", "b" });
        yield return Call("TakeDocument", JObject.Parse("{\"a\":[1,2,{\"b\":null}]}"), 3.5);
        yield return Call("TakeReferences", honest.Client.PlayerNetworkEntity!, honest.Get<Bag>(), DayOfWeek.Friday);
        yield return Call("TakeRest", 5, 6L, "rest");
        yield return Call("Answer", 7);
        yield return [(byte)NetworkInternal.InternalMessageType.RPCReply, 0, 0, 0, 0, 1];
        yield return [(byte)NetworkInternal.InternalMessageType.GameMessage, 0, 0, 0, 0, 1, 2, 3, 4];
        yield return [(byte)NetworkInternal.InternalMessageType.Login, 3, 0, 65, 66, 67];

        static byte[] Call(string name, params object[] arguments)
        {
            var writer = new NetworkWriter();
            writer.Write((byte)NetworkInternal.InternalMessageType.RPC);
            writer.Write(0);
            writer.Write(StringHash.Of(name));
            foreach (var argument in arguments)
                NetworkInternal.SerialiseObject(argument, writer);
            return writer.ToArray();
        }
    }

    /// <summary>Takes every kind of argument from anyone.</summary>
    private sealed class OpenDoor : NetworkBehaviour
    {
        public void Ask(int question, Action<int> onAnswer) => NetworkRPCWithReply<int>("Answer", question).HandleReply(onAnswer);

        [NetworkRPC]
        public int Answer(int question) => question;

        [NetworkRPC]
        public void TakeItem(Bag.Item item) => item.ToString();

        [NetworkRPC]
        public void TakeItems(List<Bag.Item> items, string[] names) => _ = items.Count + names.Length;

        [NetworkRPC]
        public void TakeDocument(JObject document, double number) => _ = document.Count + number;

        [NetworkRPC]
        public void TakeReferences(NetworkEntity entity, Bag bag, DayOfWeek day) => _ = (entity == null, bag == null, day);

        [NetworkRPC]
        public void TakeRest(int number, NetworkReader rest) => _ = number + rest.ReadInt64() + rest.ReadString().Length;
    }

    /// <summary>A connection without any of our code behind it.</summary>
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
