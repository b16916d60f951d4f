using Newtonsoft.Json;

/// <summary>Reads a mission's definition, or outside the <see cref="MissionDatabase"/> its name.</summary>
internal sealed class MissionConverter : AssetKindConverter<MissionType>
{
    public override MissionType? ReadJson(
        JsonReader reader,
        Type objectType,
        MissionType? existingValue,
        bool hasExistingValue,
        JsonSerializer serializer
    ) =>
        reader.Value is string name
            ? MissionDatabase.Instance[name]
            : base.ReadJson(reader, objectType, existingValue, hasExistingValue, serializer);
}
