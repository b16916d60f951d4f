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

public sealed partial class CardSelectionRequest
{
    public override void Serialise(NetworkWriter writer)
    {
        base.Serialise(writer);
        Cards.Write(writer);
    }

    public override void Deserialise(NetworkReader reader)
    {
        base.Deserialise(reader);
        Cards = reader.ReadCards();
    }
}

public sealed partial class MultiCardSelectionRequest
{
    public override void Serialise(NetworkWriter writer)
    {
        base.Serialise(writer);
        Cards.Write(writer);
    }

    public override void Deserialise(NetworkReader reader)
    {
        base.Deserialise(reader);
        Cards = reader.ReadListsOfCards();
    }
}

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
        (Card, Targets, Cards) = (reader.ReadAskingCard(), reader.ReadList<int>(), reader.ReadListsOfCards());
        (TargetValue, IsOptional, IsAmountOptional, IsMultiSelect) = (
            reader.ReadByte(),
            reader.ReadBoolean(),
            reader.ReadBoolean(),
            reader.ReadBoolean()
        );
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

public sealed partial class ComboPaymentResult : NetworkSerialisable
{
    public void Serialise(NetworkWriter writer)
    {
        writer.Write(Payment, NetworkTypeNameHandling.None);
        writer.Write(Cancelled);
    }

    public void Deserialise(NetworkReader reader) => (Payment, Cancelled) = (reader.ReadList<int>(), reader.ReadBoolean());
}

/// <summary>What a player does next, and with which card.</summary>
public sealed class RequestActionResponse(Player.ActionType action, int data) : NetworkSerialisable
{
    public RequestActionResponse()
        : this(Player.ActionType.None, 0) { }

    public Player.ActionType Action { get; private set; } = action;

    public int Data { get; private set; } = data;

    public void Serialise(NetworkWriter writer)
    {
        writer.Write((byte)Action);
        writer.Write(Data);
    }

    public void Deserialise(NetworkReader reader) => (Action, Data) = ((Player.ActionType)reader.ReadByte(), reader.ReadInt32());
}

file static class Reading
{
    public static SyncableCard ReadAskingCard(this NetworkReader reader) =>
        reader.ReadNetworkSerialisable<SyncableCard>() ?? throw new InvalidDataException("A question names no card that asks");
}
