// Card ids and the lengths of card lists are serialised as single bytes, because no player has more than 255 cards.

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

    public void Deserialise(NetworkReader reader)
    {
        ID = reader.ReadByte();
        AssetID = reader.ReadInt32();
    }
}
