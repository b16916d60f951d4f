namespace Tarvel;

/// <summary>
/// A record that serialises itself. It needs a parameterless constructor, and its type is sent as the hash of its full name.
/// </summary>
public interface NetworkSerialisable
{
    void Serialise(NetworkWriter writer);

    void Deserialise(NetworkReader reader);
}

/// <summary>Whether a record's type is serialised with it.</summary>
public enum NetworkTypeNameHandling
{
    None,

    /// <summary>Writes the type only if it differs from the one that the receiver declares.</summary>
    Auto,

    Force,
}

/// <summary>
/// A content asset that both sides have, such as a card. Only its id from <see cref="NetworkScriptableObjectRegistry"/> is sent.
/// </summary>
public interface IDataAsset
{
    string Name { get; }
}
