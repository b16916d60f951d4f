namespace Tarvel.Infrastructure;

/// <summary>A player's wallet of one currency. Only its total is sent to the client.</summary>
public abstract class InAppCurrency : AutoSyncable, NetworkSerialisable
{
    public override bool IsDirty
    {
        get;
        set
        {
            field = value;
            if (value)
                ReportChange();
        }
    }

    public abstract int Credit { get; }

    public static implicit operator int(InAppCurrency wallet) => wallet.Credit;

    public override void DirtyForFullResync() => IsDirty = true;

    public override void SerialiseState(NetworkWriter writer, bool isInitial) => writer.Write(Credit);

    public void Serialise(NetworkWriter writer) => SerialiseState(writer, isInitial: true);

    public void Deserialise(NetworkReader reader) => DeserialiseState(reader);
}
