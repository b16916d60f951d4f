using Newtonsoft.Json;

/// <summary>Reads a card by its name, in content other than the card files.</summary>
internal sealed class CardByName : ReadOnlyConverter<CardAsset>
{
    protected override CardAsset? Read(JsonReader reader, Type objectType, JsonSerializer serializer) =>
        reader.Value is not string name
            ? null
            : CardsAsset.Instance.AllCards.FirstOrDefault(card => card.frontFacingName == name)
                ?? throw new JsonSerializationException($"{reader.DescribePosition()}: there is no card '{name}'");
}
