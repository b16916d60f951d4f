using Newtonsoft.Json;

/// <summary>Reads a deck by its name.</summary>
internal sealed class DeckByName : ReadOnlyConverter<DeckAsset>
{
    protected override DeckAsset? Read(JsonReader reader, Type objectType, JsonSerializer serializer) =>
        reader.Value is not string name ? null
        : CardsAsset.Instance.TryGetValue(name, out var deck) ? deck
        : throw new JsonSerializationException($"{reader.DescribePosition()}: there is no deck '{name}'");
}
