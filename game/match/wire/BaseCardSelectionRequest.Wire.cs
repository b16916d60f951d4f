// How questions and answers travel. What a question is for stays with the rules: only their side chooses by it.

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
