using Newtonsoft.Json;

/// <summary>Reads a card by its name, in content other than the card files.</summary>
internal sealed class CardByName : JsonConverter<CardAsset>
{
    public override bool CanWrite => false;

    public override CardAsset? ReadJson(
        JsonReader reader,
        Type objectType,
        CardAsset? existingValue,
        bool hasExistingValue,
        JsonSerializer serializer
    ) =>
        reader.Value is not string name
            ? null
            : CardsAsset.Instance.AllCards.FirstOrDefault(card => card.frontFacingName == name)
                ?? throw new JsonSerializationException($"{reader.Path}: there is no card '{name}'");

    public override void WriteJson(JsonWriter writer, CardAsset? value, JsonSerializer serializer) => throw new NotSupportedException();
}
