namespace Events;

public sealed partial class SyncableEvent : NetworkSerialisable
{
    /// <summary>Twelve bytes: a turn can bring dozens of events to every seat.</summary>
    public void Serialise(NetworkWriter writer)
    {
        writer.Write((byte)Type);
        writer.Write((byte)Player);
        writer.Write((byte)CardID);
        writer.Write(AssetID);
        writer.Write(Value);
        writer.Write(SmallValue);
    }

    public void Deserialise(NetworkReader reader)
    {
        (Type, Player, CardID) = ((EventType)reader.ReadByte(), reader.ReadByte(), reader.ReadByte());
        (AssetID, Value, SmallValue) = (reader.ReadInt32(), reader.ReadInt32(), reader.ReadByte());
    }
}
