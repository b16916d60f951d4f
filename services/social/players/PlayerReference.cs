using System.Diagnostics.CodeAnalysis;

namespace Tarvel.Infrastructure;

/// <summary>Points at another player: one who is blocked, was a recent opponent, or is nearby.</summary>
public abstract class PlayerReference : NetworkSerialisable
{
    public string? Puid { get; set; }

    /// <summary>When the reference was added or last refreshed, in UTC.</summary>
    public DateTime TimeAdded { get; set; }

    /// <summary>Not stored, but looked up at every login. Null if the player has no name.</summary>
    public DisplayName? DisplayName { get; set; }

    protected Dictionary<string, PlayerProperty> _syncedProperties { get; private set; } = [];

    public void Serialise(NetworkWriter writer)
    {
        serialise(writer);
        writer.Write(_syncedProperties, NetworkTypeNameHandling.Auto);
    }

    public void Deserialise(NetworkReader reader)
    {
        deserialise(reader);
        _syncedProperties = reader.ReadDictionary<string, PlayerProperty>();
    }

    /// <summary>Sets a named value. A recent opponent has "hero" (int) and "result" (bool).</summary>
    public virtual void SetProperty<T>(string name, T value) => _syncedProperties.GetOrCreate(name).SetValue(value);

    public bool TryGetProperty<T>(string name, [MaybeNullWhen(false)] out T value)
    {
        var isFound = _syncedProperties.TryGetValue(name, out var property);
        value = isFound ? property!.GetValue<T>() : default;
        return isFound;
    }

    public void ClearProperties() => _syncedProperties.Clear();

    /// <summary>Writes what precedes the properties.</summary>
    protected abstract void serialise(NetworkWriter writer);

    protected abstract void deserialise(NetworkReader reader);
}
