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
