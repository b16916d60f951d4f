using Newtonsoft.Json;

namespace Tarvel.Infrastructure;

public enum ProfileType
{
    Account,
    User,
}

/// <param name="group">The name of the profile's type.</param>
/// <param name="entryId">Issued by the profile service.</param>
[JsonConverter(typeof(ProfileIdConverter))]
public readonly record struct ProfileId(string? group, string? entryId)
{
    /// <summary>Held by whatever has been given no profile yet.</summary>
    public static readonly ProfileId InvalidId = new(null, Guid.Empty.ToString());

    public override string ToString() => $"{{ {group}-{entryId} }}";

    /// <summary>An object of both texts, in any order; what is missing stays absent.</summary>
    public sealed class ProfileIdConverter : JsonConverter<ProfileId>
    {
        public override void WriteJson(JsonWriter writer, ProfileId value, JsonSerializer serializer)
        {
            writer.WriteStartObject();
            writer.WritePropertyName("group");
            writer.WriteValue(value.group);
            writer.WritePropertyName("entryId");
            writer.WriteValue(value.entryId);
            writer.WriteEndObject();
        }

        public override ProfileId ReadJson(
            JsonReader reader,
            Type objectType,
            ProfileId existingValue,
            bool hasExistingValue,
            JsonSerializer serializer
        )
        {
            var (group, entryId) = ((string?)null, (string?)null);
            while (reader.Read() && reader.TokenType != JsonToken.EndObject)
            {
                if (reader.TokenType != JsonToken.PropertyName)
                    continue;
                if ((string)reader.Value! == "group")
                    group = reader.ReadAsString();
                else if ((string)reader.Value! == "entryId")
                    entryId = reader.ReadAsString();
            }
            return new ProfileId(group, entryId);
        }
    }
}
