namespace Tarvel;

/// <summary>A bool, an int or a float.</summary>
public class SyncValue<T> : SyncSingle<T>
    where T : struct
{
    private protected override bool IsSame(T value) => EqualityComparer<T>.Default.Equals(_value, value);

    public override void SerialiseState(NetworkWriter writer, bool isInitial) => NetworkInternal.Serialise(_value, writer);

    public override void DeserialiseState(NetworkReader reader) => Value = Codec<T>.Value.Read(reader);

    public static bool operator ==(SyncValue<T>? left, SyncValue<T>? right) => left?.Equals(right) ?? (right is null);

    public static bool operator !=(SyncValue<T>? left, SyncValue<T>? right) => !(left == right);

    /// <summary>Compares the values, also with a plain value. Do not use a container as a dictionary key.</summary>
    public override bool Equals(object? other) => _value.Equals(other is SyncValue<T> container ? container._value : other);

    public override int GetHashCode() => _value.GetHashCode();
}

public class SyncValueBool : SyncValue<bool>
{
    public SyncValueBool() { }

    public SyncValueBool(bool val) => Value = val;
}

public class SyncValueInt : SyncValue<int>
{
    public SyncValueInt() { }

    public SyncValueInt(int val) => Value = val;
}

public class SyncValueFloat : SyncValue<float>
{
    public SyncValueFloat() { }

    public SyncValueFloat(float val) => Value = val;
}
