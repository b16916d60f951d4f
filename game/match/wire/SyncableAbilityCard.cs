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

    public void Deserialise(NetworkReader reader)
    {
        ID = reader.ReadByte();
        AssetID = reader.ReadInt32();
        Abilities = reader.ReadList<AbilityInfo>();
        Store = reader.ReadCards();
    }
}
