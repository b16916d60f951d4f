using System.Diagnostics.CodeAnalysis;

namespace Tarvel.Infrastructure;

/// <summary>One entry of a friend list, with what the list's owner may see of the friend's presence.</summary>
public abstract class Friend : NetworkSerialisable
{
    /// <summary>In UTC.</summary>
    public DateTime TimeAdded { get; set; }

    /// <summary>Not stored, but looked up at every login. Null if the friend has no name.</summary>
    public DisplayName? DisplayName { get; set; }

    public string? Puid { get; set; }

    /// <summary>Whether the friend is online, and neither hides from the owner nor blocks them.</summary>
    public bool VisibleAsOnline { get; set; }

    public abstract IEnumerable<ThirdPartyAuthType> ThirdPartyLinkTypes { get; }

    public abstract void Serialise(NetworkWriter writer);

    public abstract void Deserialise(NetworkReader reader);

    public abstract bool HasProperty(string propertyName);

    /// <summary>Reads a presence property, with the type that <see cref="PresenceKeys"/> gives for it.</summary>
    public abstract bool TryGetProperty<T>(string propertyName, [MaybeNullWhen(false)] out T propertyVal);
}
