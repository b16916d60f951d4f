namespace Tarvel.Infrastructure;

/// <summary>A <see cref="PlayerReference"/> with the other player's profile id, which is never sent to a client.</summary>
public sealed class PlayerReferenceServer : PlayerReference, JsonSerialisable
{
    /// <summary>Only for <see cref="ReadJson"/>.</summary>
    public PlayerReferenceServer() { }

    public PlayerReferenceServer(ProfileId profileId, string? puid, DateTime timeAdded, DisplayName? displayName)
    {
        Id = profileId.entryId!;
        Puid = puid;
        TimeAdded = timeAdded;
        DisplayName = displayName;
    }

    /// <summary>The entry id of the other player's profile.</summary>
    public string Id { get; private set; } = "";

    public void WriteJson(SimpleJsonWriter writer)
    {
        writer.AddProperty("Id", Id);
        writer.AddProperty("Puid", Puid);
        writer.AddProperty("TimeAdded", TimeAdded);
        writer.AddPropertyDictionary("_syncedProperties", _syncedProperties, usePropertyNameAsKey: true);
    }

    public void ReadJson(SimpleJsonReader reader)
    {
        Id = reader.GetProperty<string>("Id");
        Puid = reader.GetProperty<string?>("Puid");
        TimeAdded = reader.GetProperty<DateTime>("TimeAdded");
        reader.GetPropertyAsDictionary("_syncedProperties", _syncedProperties, usePropertyNameAsKey: true);
    }

    protected override void serialise(NetworkWriter writer)
    {
        writer.Write(Puid);
        writer.Write(TimeAdded.ToTimestampMS());
        writer.Write(DisplayName);
    }

    protected override void deserialise(NetworkReader reader) => throw new InvalidOperationException("Should not be called on server");
}
