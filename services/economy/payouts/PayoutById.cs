using Newtonsoft.Json;

namespace Tarvel.Infrastructure;

/// <summary>Resolves a payout id in a content file. It reads only the files of the expected kind.</summary>
internal sealed class PayoutById : ReadOnlyConverter<PayoutAsset>
{
    protected override PayoutAsset? Read(JsonReader reader, Type objectType, JsonSerializer serializer)
    {
        if (reader.TokenType == JsonToken.Null)
            return null;
        var id = reader.Value as string ?? throw new JsonSerializationException($"{reader.DescribePosition()}: expected a payout id");
        var resources = World.Current.Resources;
        return PayoutCatalog
                .ListKinds(objectType)
                .Select(kind => (PayoutAsset?)resources.Get(kind, id))
                .FirstOrDefault(asset => asset is not null)
            ?? throw new JsonSerializationException($"{reader.DescribePosition()}: there is no {objectType.Name} '{id}'");
    }
}
