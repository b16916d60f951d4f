public sealed partial class SyncableSelection : NetworkSerialisable
{
    public void Serialise(NetworkWriter writer)
    {
        writer.Write((byte)PlayerID);
        writer.Write(checked((byte)Cards.Count));
        foreach (var card in Cards)
            writer.Write((byte)card);
    }

    public void Deserialise(NetworkReader reader)
    {
        PlayerID = reader.ReadByte();
        Cards = new List<int>(reader.ReadByte());
        for (var left = Cards.Capacity; left > 0; left--)
            Cards.Add(reader.ReadByte());
    }
}
