namespace Tarvel;

/// <summary>What holds one value has in common: it is sent whole whenever it changed.</summary>
public abstract class SyncSingle<T> : AutoSyncable
{
    private protected static readonly Logger logger = Logging.GetLogger(typeof(AutoSyncable));

    private protected T _value = default!;

    public event Action<T>? OnSyncValueChanged;

    public override bool IsDirty { get; set; }

    public virtual T Value
    {
        get => _value;
        set
        {
            if (IsSame(value)) return;
            _value = value;
            IsDirty = true;
            logger.Raise(OnSyncValueChanged, value);
        }
    }

    public override void DirtyForFullResync() => IsDirty = true;

    public override string ToString() => Value?.ToString() ?? "";

    public static implicit operator T(SyncSingle<T> container) => container.Value;

    private protected abstract bool IsSame(T value);
}

/// <summary>A bool, an int or a float.</summary>
public class SyncValue<T> : SyncSingle<T> where T : struct
{
    private protected override bool IsSame(T value) => EqualityComparer<T>.Default.Equals(_value, value);

    public override void SerialiseState(NetworkWriter writer, bool isInitial) => NetworkInternal.Serialise(_value, writer);

    public override void DeserialiseState(NetworkReader reader) => Value = Codec<T>.Value.Read(reader);

    public static bool operator ==(SyncValue<T>? left, SyncValue<T>? right) => left?.Equals(right) ?? right is null;

    public static bool operator !=(SyncValue<T>? left, SyncValue<T>? right) => !(left == right);

    /// <summary>Compares the values, also with a plain one. So it is no key for a map.</summary>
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

/// <summary>A string. Every write sends it and tells, also one that changes nothing; null arrives as the empty string.</summary>
public sealed class SyncString : SyncSingle<string?>
{
    private protected override bool IsSame(string? value) => false;

    public override void SerialiseState(NetworkWriter writer, bool isInitial) => writer.Write(_value);

    public override void DeserialiseState(NetworkReader reader) => Value = reader.ReadString();

    public static bool operator ==(SyncString? left, SyncString? right) => left is null || right is null ? left is null && right is null : left._value == right._value;

    public static bool operator !=(SyncString? left, SyncString? right) => !(left == right);

    /// <inheritdoc cref="SyncValue{T}.Equals(object?)"/>
    public override bool Equals(object? other) => Equals(_value, other is SyncString container ? container._value : other);

    public override int GetHashCode() => _value?.GetHashCode() ?? 0;
}
