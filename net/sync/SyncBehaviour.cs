namespace Tarvel;

/// <summary>
/// A reference to another behaviour. It may arrive before its target does, and reads as null until then.
/// </summary>
public class SyncBehaviour<T> : SyncSingle<T?>
    where T : NetworkBehaviour
{
    private int networkEntityId;
    private int networkBehaviourId;

    public SyncBehaviour() { }

    /// <inheritdoc cref="SyncRef{T}(T)"/>
    public SyncBehaviour(T? value) => _value = value;

    /// <summary>Where targets are looked up: by default the side at which the reference arrived.</summary>
    public NetworkEntityContainer? EntityContainer { get; set; }

    public override T? Value
    {
        get
        {
            if (
                _value == null
                && EntityContainer is { } entities
                && entities.TryGetNetworkEntityById(networkEntityId, out var entity)
                && entity.TryGetNetworkBehaviour(networkBehaviourId, out var target)
            )
            {
                _value = target as T;
            }
            return _value;
        }
        set => base.Value = value;
    }

    private protected override bool IsSame(T? value) => _value == value;

    public override void SerialiseState(NetworkWriter writer, bool isInitial) => writer.Write(_value);

    public override void DeserialiseState(NetworkReader reader)
    {
        EntityContainer ??= reader.NetworkEntityContext;
        (networkEntityId, networkBehaviourId) = reader.ReadBoolean() ? (reader.ReadInt32(), reader.ReadInt32()) : default;
        _value = null; // also when it had a target: the new one counts from now on
    }
}
