using Newtonsoft.Json;

/// <summary>Reads a mission's definition, or outside the <see cref="MissionDatabase"/> its name.</summary>
internal sealed class MissionConverter : AssetKindConverter<MissionType>
{
    protected override MissionType? Read(JsonReader reader, Type objectType, JsonSerializer serializer) =>
        reader.Value is string name ? MissionDatabase.Instance[name] : base.Read(reader, objectType, serializer);
}
