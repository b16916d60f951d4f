namespace Tarvel.Infrastructure;

/// <summary>Names one platform account. Instances are compared by reference.</summary>
public sealed class ThirdPartyAuthId(ThirdPartyAuthType type, string? id) : JsonSerialisable
{
    public ThirdPartyAuthId()
        : this(ThirdPartyAuthType.NONE, null) { }

    public ThirdPartyAuthType Type { get; private set; } = type;

    public string? Id { get; private set; } = id;

    public void WriteJson(SimpleJsonWriter writer)
    {
        writer.AddProperty("id", Id);
        writer.AddProperty("type", Type);
    }

    public void ReadJson(SimpleJsonReader reader)
    {
        Id = reader.GetProperty<string>("id");
        Type = reader.GetProperty<ThirdPartyAuthType>("type");
    }
}
