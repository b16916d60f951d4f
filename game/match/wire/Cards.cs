// Cards as they travel. Numbers of cards and lengths of card lists are single bytes: no player has so many.

/// <summary>A card in a hand, a pile or a question.</summary>
public sealed class SyncableCard : NetworkSerialisable, ICard
{
    public SyncableCard() { }

    public SyncableCard(int id, int assetID)
    {
        ID = id;
        AssetID = assetID;
    }

    public int ID { get; set; }

    public int AssetID { get; set; }

    public void Serialise(NetworkWriter writer)
    {
        writer.Write((byte)ID);
        writer.Write(AssetID);
    }

    public void Deserialise(NetworkReader reader) => (ID, AssetID) = (reader.ReadByte(), reader.ReadInt32());
}

/// <summary>A hero or an item in play.</summary>
public sealed class SyncableAbilityCard : NetworkSerialisable, IAbilityCard
{
    public int ID { get; set; }

    public int AssetID { get; set; }

    public IReadOnlyList<AbilityInfo> Abilities { get; set; } = [];

    public IReadOnlyList<ICard> Store { get; set; } = [];

    public void Serialise(NetworkWriter writer)
    {
        writer.Write((byte)ID);
        writer.Write(AssetID);
        writer.WriteAbilities(Abilities);
        Store.Write(writer);
    }

    public void Deserialise(NetworkReader reader) =>
        (ID, AssetID, Abilities, Store) = (reader.ReadByte(), reader.ReadInt32(), reader.ReadList<AbilityInfo>(), reader.ReadCards());
}

/// <summary>A buff in its lane.</summary>
public sealed class SyncableBuffCard : NetworkSerialisable, IBuffCard
{
    public int ID { get; set; }

    public int AssetID { get; set; }

    public sbyte Rotation { get; set; }

    public IReadOnlyList<AbilityInfo> Abilities { get; set; } = [];

    public IReadOnlyList<ICard> Store { get; set; } = [];

    public bool HasAbility { get; set; }

    public bool IsDormant { get; set; }

    public void Serialise(NetworkWriter writer)
    {
        writer.Write((byte)ID);
        writer.Write(AssetID);
        writer.Write(Rotation);
        writer.WriteAbilities(Abilities);
        Store.Write(writer);
        writer.Write(HasAbility);
        writer.Write(IsDormant);
    }

    public void Deserialise(NetworkReader reader)
    {
        (ID, AssetID, Rotation) = (reader.ReadByte(), reader.ReadInt32(), reader.ReadSByte());
        (Abilities, Store) = (reader.ReadList<AbilityInfo>(), reader.ReadCards());
        (HasAbility, IsDormant) = (reader.ReadBoolean(), reader.ReadBoolean());
    }
}

public static class SyncableExtensions
{
    public static SyncableCard ToSyncableCard(this ICard card) => card as SyncableCard ?? new SyncableCard(card.ID, card.AssetID);

    public static void Write(this IReadOnlyList<ICard> cards, NetworkWriter writer)
    {
        writer.Write(checked((byte)cards.Count));
        foreach (var card in cards)
            writer.Write(card.ToSyncableCard());
    }

    public static void Write(this IReadOnlyList<IReadOnlyList<ICard>> lists, NetworkWriter writer)
    {
        writer.Write(checked((byte)lists.Count));
        foreach (var cards in lists)
            cards.Write(writer);
    }

    public static IReadOnlyList<ICard> ReadCards(this NetworkReader reader) => reader.ReadRecords<SyncableCard>();

    public static IReadOnlyList<IReadOnlyList<ICard>> ReadListsOfCards(this NetworkReader reader)
    {
        var lists = new IReadOnlyList<ICard>[reader.ReadByte()];
        for (var i = 0; i < lists.Length; i++)
            lists[i] = reader.ReadCards();
        return lists;
    }

    internal static void WriteAbilities(this NetworkWriter writer, IReadOnlyList<AbilityInfo> abilities)
    {
        writer.Write(abilities.Count);
        foreach (var ability in abilities)
            writer.Write(ability);
    }

    internal static void WriteRecords<T>(this NetworkWriter writer, IReadOnlyList<T> records)
        where T : NetworkSerialisable
    {
        writer.Write(checked((byte)records.Count));
        foreach (var record in records)
            writer.Write(record);
    }

    internal static IReadOnlyList<T> ReadRecords<T>(this NetworkReader reader)
        where T : NetworkSerialisable
    {
        var records = new T[reader.ReadByte()];
        for (var i = 0; i < records.Length; i++)
            records[i] =
                reader.ReadNetworkSerialisable<T>() ?? throw new InvalidDataException($"A {typeof(T).Name} is missing in its list");
        return records;
    }
}
