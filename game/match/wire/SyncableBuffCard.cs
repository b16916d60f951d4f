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
        ID = reader.ReadByte();
        AssetID = reader.ReadInt32();
        Rotation = reader.ReadSByte();
        Abilities = reader.ReadList<AbilityInfo>();
        Store = reader.ReadCards();
        HasAbility = reader.ReadBoolean();
        IsDormant = reader.ReadBoolean();
    }
}
