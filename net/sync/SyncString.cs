namespace Tarvel;

/// <summary>A synchronised string. Every write is sent and raises the event, even if nothing changed. Null arrives as "".</summary>
public sealed class SyncString : SyncSingle<string?>
{
    private protected override bool IsSame(string? value) => false;

    public override void SerialiseState(NetworkWriter writer, bool isInitial) => writer.Write(_value);

    public override void DeserialiseState(NetworkReader reader) => Value = reader.ReadString();

    public static bool operator ==(SyncString? left, SyncString? right) =>
        left is null || right is null ? left is null && right is null : left._value == right._value;

    public static bool operator !=(SyncString? left, SyncString? right) => !(left == right);

    /// <inheritdoc cref="SyncValue{T}.Equals(object?)"/>
    public override bool Equals(object? other) => Equals(_value, other is SyncString container ? container._value : other);

    public override int GetHashCode() => _value?.GetHashCode() ?? 0;
}
