using Newtonsoft.Json;

/// <summary>Reads a deck by its name.</summary>
internal sealed class DeckByName : JsonConverter<DeckAsset>
{
    public override bool CanWrite => false;

    public override DeckAsset? ReadJson(
        JsonReader reader,
        Type objectType,
        DeckAsset? existingValue,
        bool hasExistingValue,
        JsonSerializer serializer
    ) =>
        reader.Value is not string name ? null
        : CardsAsset.Instance.TryGetValue(name, out var deck) ? deck
        : throw new JsonSerializationException($"{reader.Path}: there is no deck '{name}'");

    public override void WriteJson(JsonWriter writer, DeckAsset? value, JsonSerializer serializer) => throw new NotSupportedException();
}
