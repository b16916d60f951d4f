using System.Globalization;

/// <summary>
/// Holds every kind of synchronised container and changes them at random. It serves as both halves of a feature, to test that they
/// stay equal.
/// </summary>
[NetworkSyncId("Bag")]
public sealed class Bag(bool isServer) : NetworkBehaviour
{
    private readonly SyncArray<Item> items = new(isServer);
    private readonly SyncArrayInt numbers = new(isServer);
    private readonly SyncArray<Item> lateItems = new(trackChanges: false);
    private readonly SyncDictionary<string, Item> itemsByName = new(isServer);
    private readonly SyncDictionary<int, int> counts = new(isServer);
    private readonly SyncSet<Item> kinds = new(isServer);
    private readonly SyncSetString words = new(isServer);
    private readonly SyncValueInt number = new();
    private readonly SyncValueFloat real = new();
    private readonly SyncValueBool flag = new();
    private readonly SyncString text = new();
    private readonly SyncRef<Item> item = new();
    private readonly SyncBehaviour<Bag> self = new();

    [SyncAuto(NetworkSyncTarget.Owner)]
    private readonly SyncArrayInt secrets = new(isServer);
    private int ownNumber;

    /// <summary>Makes one random change to a random container.</summary>
    public void Change(Random random)
    {
        switch (random.Next(34))
        {
            case 0 or 1 or 2:
                items.Add(Item.Make(random));
                break;
            case 3:
                items.Insert(random.Next(items.Count + 1), Item.Make(random));
                break;
            case 4 when items.Count > 0:
                items.RemoveAt(random.Next(items.Count));
                break;
            case 5 when items.Count > 0:
                items[random.Next(items.Count)] = Item.Make(random);
                break;
            case 6 when items.Count > 0:
                items.Modify(random.Next(items.Count))(it => it.Number++);
                break;
            case 7 when items.Count > 0:
                items.Swap(random.Next(items.Count), random.Next(items.Count));
                break;
            case 8 when random.Next(4) == 0:
                items.Clear();
                break;
            case 9 when random.Next(4) == 0:
                items.Fill(() => Item.Make(random), random.Next(5));
                break;
            case 10:
                items.RemoveAll(it => it.Number % 3 == 0);
                break;
            case 11:
                numbers.Add(random.Next(100));
                break;
            case 12 when numbers.Count > 0:
                numbers.DirtyElement(random.Next(numbers.Count));
                break;
            case 13:
                numbers.RemoveAll(it => it < 20);
                break;
            case 14:
                lateItems.Add(Item.Make(random));
                break;
            case 15:
                lateItems.StartTrackingChanges();
                break;
            case 16 or 17:
                itemsByName[$"{random.Next(9)}"] = new Item { Number = random.Next(1000) };
                break;
            case 18:
                itemsByName.Remove($"{random.Next(9)}");
                break;
            case 19:
                itemsByName.ModifyValue($"{random.Next(9)}")(it => it.Number--);
                break;
            case 20 when random.Next(4) == 0:
                itemsByName.Clear();
                break;
            case 21:
                counts[random.Next(9)] = random.Next(9);
                break;
            case 22:
                counts.DirtyValue(random.Next(9));
                break;
            case 23 or 24:
                kinds.Add(new Item { Number = random.Next(1000) });
                break;
            case 25 when kinds.Count > 0:
                kinds.Remove(kinds.First());
                break;
            case 26 when kinds.Count > 0:
                kinds.ModifyValue(kinds.Last())(it => it.Number = random.Next(1000));
                break;
            case 27 when random.Next(4) == 0:
                kinds.Clear();
                break;
            case 28:
                words.Add($"word {random.Next(9)}");
                break;
            case 29:
                words.Remove($"word {random.Next(9)}");
                break;
            case 30:
                (number.Value, real.Value, flag.Value) = (random.Next(9), random.Next(9) / 2f, random.Next(2) == 0);
                break;
            case 31:
                (text.Value, item.Value, self.Value) = (
                    $"{random.Next()}",
                    random.Next(3) == 0 ? null : new Item { Number = random.Next(1000) },
                    random.Next(2) == 0 ? this : null
                );
                break;
            case 32:
                secrets.Add(random.Next());
                break;
            case 33:
                ownNumber = random.Next();
                IsManualStateDirty = true;
                if (random.Next(4) == 0)
                    OnValidate();
                break;
        }
    }

    /// <summary>Returns the contents of all containers as text. Other players' copies lack the secrets.</summary>
    public string Describe(bool withSecrets) =>
        string.Join(
            "\n",
            string.Join(' ', items),
            string.Join(' ', numbers),
            lateItems.TrackChanges || !isServer ? string.Join(' ', lateItems) : "",
            string.Join(' ', itemsByName.OrderBy(it => it.Key)),
            string.Join(' ', counts.OrderBy(it => it.Key)),
            string.Join(' ', kinds.Select(it => $"{it}").Order()),
            string.Join(' ', words.Order()),
            number,
            real.Value.ToString(CultureInfo.InvariantCulture),
            flag,
            text.Value ?? "",
            item,
            self.Value?.NetworkEntity.networkId,
            ownNumber,
            withSecrets ? string.Join(' ', secrets) : ""
        );

    /// <summary>Asks the server half for its contents. When the reply arrives, this half must hold the same.</summary>
    public RPCReply<string> AskWhatYouHold() => NetworkRPCWithReply<string>(nameof(TellWhatYouHold));

    [NetworkRPC]
    private void TellWhatYouHold(Action<string> reply) => AfterNextSync(() => reply(Describe(withSecrets: true)));

    protected override void SerialiseState(NetworkWriter writer, bool isInitial) => writer.Write(ownNumber);

    protected override void DeserialiseState(NetworkReader reader) => ownNumber = reader.ReadInt32();

    public class Item : NetworkSerialisable
    {
        public int Number;

        public static Item Make(Random random) =>
            random.Next(3) == 0
                ? new NamedItem { Number = random.Next(1000), Name = $"{random.Next(9)}" }
                : new Item { Number = random.Next(1000) };

        public virtual void Serialise(NetworkWriter writer) => writer.Write(Number);

        public virtual void Deserialise(NetworkReader reader) => Number = reader.ReadInt32();

        public override bool Equals(object? other) => other is Item item && item.Number == Number;

        public override int GetHashCode() => Number;

        public override string ToString() => $"{Number}";
    }

    public sealed class NamedItem : Item
    {
        public string Name = "";

        public override void Serialise(NetworkWriter writer)
        {
            base.Serialise(writer);
            writer.Write(Name);
        }

        public override void Deserialise(NetworkReader reader)
        {
            base.Deserialise(reader);
            Name = reader.ReadString();
        }

        public override string ToString() => $"{Name}:{Number}";
    }
}
