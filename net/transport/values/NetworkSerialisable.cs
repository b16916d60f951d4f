namespace Tarvel;

/// <summary>
/// A record that writes itself and reads back exactly what it wrote. It needs a constructor without arguments, and its
/// full name travels as a hash.
/// </summary>
public interface NetworkSerialisable
{
    void Serialise(NetworkWriter writer);

    void Deserialise(NetworkReader reader);
}

/// <summary>Whether a record's type travels with it.</summary>
public enum NetworkTypeNameHandling
{
    None,

    /// <summary>When it is another than the receiver declares.</summary>
    Auto,

    Force,
}

/// <summary>
/// Authored data that both sides hold, such as a card: only its number travels, which
/// <see cref="NetworkScriptableObjectRegistry"/> gives out.
/// </summary>
public interface IDataAsset
{
    string Name { get; }
}
