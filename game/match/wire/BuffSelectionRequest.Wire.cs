public sealed partial class BuffSelectionRequest : NetworkSerialisable
{
    public void Serialise(NetworkWriter writer)
    {
        writer.Write(Card.ToSyncableCard());
        writer.Write([.. Targets], NetworkTypeNameHandling.None);
        Cards.Write(writer);
        writer.Write((byte)TargetValue);
        writer.Write(IsOptional);
        writer.Write(IsAmountOptional);
        writer.Write(IsMultiSelect);
        writer.Write((byte)(ElementLimit?.Count ?? 0));
        foreach (var limits in ElementLimit ?? [])
        {
            writer.Write((byte)limits.Count);
            foreach (var (element, limit) in limits)
            {
                writer.Write((byte)element);
                writer.Write((byte)limit);
            }
        }
    }

    public void Deserialise(NetworkReader reader)
    {
        Card = reader.ReadAskingCard();
        Targets = reader.ReadList<int>();
        Cards = reader.ReadListsOfCards();
        TargetValue = reader.ReadByte();
        IsOptional = reader.ReadBoolean();
        IsAmountOptional = reader.ReadBoolean();
        IsMultiSelect = reader.ReadBoolean();
        var limits = new Dictionary<Element, int>[reader.ReadByte()];
        for (var i = 0; i < limits.Length; i++)
        {
            limits[i] = [];
            for (var left = reader.ReadByte(); left > 0; left--)
                limits[i][(Element)reader.ReadByte()] = reader.ReadByte();
        }
        ElementLimit = limits.Length > 0 ? limits : null;
    }
}
