using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Tarvel.Infrastructure;

/// <summary>Converts a <see cref="LobbyPlayer"/> to an object with "profileId", "displayName" and "metaData".</summary>
public sealed class LobbyPlayerJsonConverter : JsonConverter<LobbyPlayer>
{
    public override void WriteJson(JsonWriter writer, LobbyPlayer? value, JsonSerializer serializer) => value!.ToJObject().WriteTo(writer);

    public override LobbyPlayer ReadJson(
        JsonReader reader,
        Type objectType,
        LobbyPlayer? existingValue,
        bool hasExistingValue,
        JsonSerializer serializer
    ) => LobbyPlayer.FromJObject(JObject.Load(reader));
}
