using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

/// <summary>Reads an object of a content file whose member "kind" names a subclass of <typeparamref name="T"/>.</summary>
internal class AssetKindConverter<T> : ReadOnlyConverter<T>
    where T : class
{
    private const string KindKey = "kind";

    protected override T? Read(JsonReader reader, Type objectType, JsonSerializer serializer)
    {
        if (reader.TokenType == JsonToken.Null)
            return null;
        var path = reader.Path;
        var position = reader.DescribePosition();
        var members = JObject.Load(reader);
        var kindName = (string?)members[KindKey];
        var kinds = KnownTypes.ThatAre<T>();
        var kind =
            kinds.FirstOrDefault(kind => kind.Name == kindName)
            ?? throw new JsonSerializationException(
                $"{position}: '{kindName}' is none of {string.Join(", ", kinds.Select(static kind => kind.Name))}"
            );
        members.Remove(KindKey);

        var asset = (T)Activator.CreateInstance(kind)!;
        // With the path, a mistake in a member is reported with its place in the file.
        using var memberReader = new JTokenReader(members, path);
        serializer.Populate(memberReader, asset);
        return asset;
    }
}
