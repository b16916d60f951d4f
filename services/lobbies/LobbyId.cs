using System.Diagnostics.CodeAnalysis;

namespace Tarvel.Infrastructure;

/// <summary>Identifies a lobby, and the match that is played in it. Compared by value.</summary>
public sealed class LobbyId : NetworkSerialisable, IEquatable<LobbyId>
{
    /// <summary>Only for <see cref="Deserialise"/>.</summary>
    public LobbyId() { }

    public LobbyId(string id) => this.id = id;

    /// <summary>Chosen by the lobby service. Null only if a peer sent an empty text.</summary>
    public string? id { get; private set; }

    [return: NotNullIfNotNull(nameof(id))]
    public static implicit operator LobbyId?(string? id) => id is null ? null : new LobbyId(id);

    public static implicit operator string?(LobbyId? lobbyId) => lobbyId?.id;

    public static bool operator ==(LobbyId? left, LobbyId? right) => Equals(left, right);

    public static bool operator !=(LobbyId? left, LobbyId? right) => !Equals(left, right);

    public void Serialise(NetworkWriter writer) => writer.Write(id ?? "");

    public void Deserialise(NetworkReader reader) => id = reader.ReadString() is { Length: > 0 } text ? text : null;

    public bool Equals(LobbyId? other) => other is not null && id == other.id;

    public override bool Equals(object? obj) => Equals(obj as LobbyId);

    public override int GetHashCode() => id?.GetHashCode() ?? 0;

    public override string? ToString() => id;
}
