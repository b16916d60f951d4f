namespace Tarvel;

/// <summary>One record, or a reference to an authored asset.</summary>
public class SyncRef<T> : SyncSingle<T?>
    where T : class
{
    public SyncRef() { }

    /// <summary>What both halves start with; it is not sent as a change.</summary>
    public SyncRef(T? value) => _value = value;

    /// <summary>Raised for each received state, even if the value is unchanged.</summary>
    public event Action<T?>? OnSyncValueReceived;

    private protected override bool IsSame(T? value) => ReferenceEquals(_value, value);

    public override void SerialiseState(NetworkWriter writer, bool isInitial)
    {
        if (_value is not null)
            NetworkInternal.Serialise(_value, writer);
        else if (Codec<T>.Value.IsNullable)
            writer.Write(false);
        else
            writer.Write((IDataAsset?)null);
    }

    public override void DeserialiseState(NetworkReader reader)
    {
        Value = Codec<T>.Value.Read(reader);
        logger.Raise(OnSyncValueReceived, Value);
    }
}
