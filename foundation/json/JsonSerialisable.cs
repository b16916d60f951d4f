namespace Tarvel;

/// <summary>
/// A record that writes and reads itself as one JSON object. It is made with its parameterless constructor before it reads.
/// </summary>
public interface JsonSerialisable
{
    void WriteJson(SimpleJsonWriter writer);

    void ReadJson(SimpleJsonReader reader);
}
