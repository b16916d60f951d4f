using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Tarvel.Infrastructure;

/// <summary>A person or an AI in a <see cref="Lobby"/>.</summary>
[JsonConverter(typeof(LobbyPlayerJsonConverter))]
public sealed class LobbyPlayer : MetaDataOwner
{
    /// <summary><see cref="ProfileId.InvalidId"/> for every AI.</summary>
    public ProfileId profileId { get; init; } = ProfileId.InvalidId;

    public DisplayName? displayName { get; init; }

    /// <param name="metaData">Used as it is, not copied.</param>
    public static LobbyPlayer CreateLobbyPlayer(ProfileId profileId, DisplayName? displayName, JObject? metaData) =>
        new()
        {
            profileId = profileId,
            displayName = displayName,
            MetaData = metaData ?? [],
        };

    public static LobbyPlayer FromJObject(JObject jObject) =>
        CreateLobbyPlayer(
            jObject["profileId"]?.ToObject<ProfileId>() ?? ProfileId.InvalidId,
            DisplayName.FromJsonObject(jObject["displayName"] as JObject),
            (JObject?)jObject["metaData"]
        );

    public JObject ToJObject() =>
        new()
        {
            ["profileId"] = ToToken(profileId),
            ["displayName"] = displayName?.ToJsonObject(),
            ["metaData"] = MetaData.DeepClone(),
        };
}
