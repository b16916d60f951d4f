namespace Tarvel;

/// <summary>The base of containers with a single value, which is sent in full whenever it changes.</summary>
public abstract class SyncSingle<T> : AutoSyncable
{
    private protected static readonly Logger logger = Logging.GetLogger(typeof(AutoSyncable));

    private protected T _value = default!;

    public event Action<T>? OnSyncValueChanged;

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

    public virtual T Value
    {
        get => _value;
        set
        {
            if (IsSame(value))
                return;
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
