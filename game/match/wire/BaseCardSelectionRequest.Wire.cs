// The serialisation of requests. A request's purpose is not sent, because only the server uses it.

public abstract partial class BaseCardSelectionRequest : NetworkSerialisable
{
    public virtual void Serialise(NetworkWriter writer)
    {
        writer.Write(Card.ToSyncableCard());
        writer.WriteEnum(Comparer);
        writer.Write((byte)TargetValue);
        writer.Write(Options, NetworkTypeNameHandling.None);
        writer.Write((byte)OptionMask);
        writer.Write(selectionMask);
        writer.Write(Legend);
        writer.WriteEnum(Labels);
    }

    public virtual void Deserialise(NetworkReader reader)
    {
        Card = reader.ReadAskingCard();
        Comparer = reader.ReadEnum<CardSelectionComparer.Type>();
        TargetValue = reader.ReadByte();
        Options = reader.ReadArray<CustomDialogButton>();
        OptionMask = reader.ReadByte();
        selectionMask = reader.ReadInt32();
        Legend = reader.ReadInt32();
        Labels = reader.ReadEnum<Label>();
    }
}
