using Newtonsoft.Json.Linq;

/// <summary>Makes random bytes, and real calls to <see cref="FuzzTarget"/> that were cut, lengthened or changed.</summary>
/// <param name="player">An entity that the calls may refer to. Its world must be current.</param>
public sealed class MalformedMessages(Random random, NetworkEntity player)
{
    private readonly byte[][] realMessages = [.. MakeRealMessages(player)];

    public ReadOnlySpan<byte> Next()
    {
        var message = random.Next(4) == 0 ? RandomBytes(random.Next(40)) : realMessages[random.Next(realMessages.Length)].ToArray();
        for (var changes = random.Next(4); changes > 0 && message.Length > 0; changes--)
        {
            var index = random.Next(message.Length);
            switch (random.Next(5))
            {
                case 0:
                    message = message[..index];
                    break;
                case 1:
                    message = [.. message, .. RandomBytes(random.Next(20))];
                    break;
                case 2:
                    message[index] = (byte)random.Next(256);
                    break;
                case 3:
                    message[index] ^= (byte)(1 << random.Next(8));
                    break;
                case 4:
                    message.AsSpan(index, Math.Min(4, message.Length - index)).Fill((byte)(random.Next(2) * 255));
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

    private static IEnumerable<byte[]> MakeRealMessages(NetworkEntity player)
    {
        var item = new Bag.NamedItem { Name = "nail", Number = 3 };
        yield return Call("TakeItem", item);
        yield return Call("TakeItems", new List<Bag.Item> { item, new() }, new[] { "a", "b" });
        yield return Call("TakeDocument", JObject.Parse("{\"a\":[1,2,{\"b\":null}]}"), 3.5);
        yield return Call("TakeReferences", player, player.Object.Get<Bag>()!, DayOfWeek.Friday);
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
}
