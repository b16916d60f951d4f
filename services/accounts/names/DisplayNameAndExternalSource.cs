using Newtonsoft.Json.Linq;

namespace Tarvel.Infrastructure;

/// <summary>Where a display name came from.</summary>
public enum DisplayNameExternalSource
{
    /// <summary>The player chose it in the game.</summary>
    NONE,
    GAME_CENTER,
    GOOGLE_PLAY_GAMES,
}

/// <summary>The result of looking up a player's name.</summary>
public sealed record DisplayNameAndExternalSource(DisplayNameExternalSource ExternalSource, DisplayName DisplayName)
{
    /// <summary>The name's JSON form with the member "externalSource".</summary>
    public JObject ToJsonObject()
    {
        var json = DisplayName.ToJsonObject();
        json["externalSource"] = (int)ExternalSource;
        return json;
    }
}
