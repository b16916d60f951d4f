using Newtonsoft.Json.Linq;

namespace Tarvel.Infrastructure;

/// <summary>An account's profile in one game, as the authentication service reports it. Clients get a <see cref="UserGameProfile"/>.</summary>
public sealed record GameProfile(string? AccountId, string? ProfileId, string? Puid, string? Game, JObject? GameInfo)
{
    public static GameProfile FromJson(JToken json) =>
        new(
            (string?)json["accountId"],
            (string?)json["profileId"],
            (string?)json["puid"],
            (string?)json["game"],
            json["gameData"] as JObject
        );

    public JObject ToJson() =>
        new()
        {
            ["accountId"] = AccountId,
            ["profileId"] = ProfileId,
            ["puid"] = Puid,
            ["game"] = Game,
            ["gameData"] = GameInfo,
        };
}
