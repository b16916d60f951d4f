using Newtonsoft.Json;

/// <summary>The JSON form of a deck: its "id", its "name", and its "cards" as a share code.</summary>
public sealed class UserDeckConverter : JsonConverter<UserDeck>
{
    public override void WriteJson(JsonWriter writer, UserDeck? value, JsonSerializer serializer)
    {
        if (value is null)
        {
            writer.WriteNull();
            return;
        }
        writer.WriteStartObject();
        writer.WritePropertyName("id");
        writer.WriteValue(value.Id);
        writer.WritePropertyName("name");
        writer.WriteValue(value.HasName ? value.FrontFacingName : null);
        writer.WritePropertyName("cards");
        writer.WriteValue(value.DeckContentsToBase64());
        writer.WriteEndObject();
    }

    public override UserDeck? ReadJson(
        JsonReader reader,
        Type objectType,
        UserDeck? existingValue,
        bool hasExistingValue,
        JsonSerializer serializer
    )
    {
        if (reader.TokenType == JsonToken.None)
            reader.Read();
        if (reader.TokenType == JsonToken.Null)
            return null;

        // ReadAsString keeps a name that looks like a date as it was written.
        var members = new Dictionary<string, string?>();
        while (reader.Read() && reader.TokenType == JsonToken.PropertyName)
        {
            if (reader.Value is string name and ("id" or "name" or "cards"))
                members[name] = reader.ReadAsString();
            else
                reader.Skip();
        }
        return new UserDeck(members.GetValueOrDefault("id") ?? "", members.GetValueOrDefault("name"), members.GetValueOrDefault("cards"));
    }
}
