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
        (Comparer, TargetValue, Options) = (
            reader.ReadEnum<CardSelectionComparer.Type>(),
            reader.ReadByte(),
            reader.ReadArray<CustomDialogButton>()
        );
        (OptionMask, selectionMask, Legend, Labels) = (reader.ReadByte(), reader.ReadInt32(), reader.ReadInt32(), reader.ReadEnum<Label>());
    }
}
