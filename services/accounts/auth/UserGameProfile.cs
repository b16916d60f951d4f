using Newtonsoft.Json.Linq;

namespace Tarvel.Infrastructure;

/// <summary>One of the profiles between which a player must choose when linked accounts both have one for the same game.</summary>
public sealed class UserGameProfile(string? game, string? puid, JObject? gameData) : NetworkSerialisable
{
    public UserGameProfile()
        : this(null, null, null) { }

    public string? Game { get; set; } = game;

    public string? Puid { get; set; } = puid;

    /// <summary>What the backend reports about the profile, to be shown to the player. Empty if it reports nothing.</summary>
    public JObject GameData { get; set; } = gameData ?? [];

    public void Serialise(NetworkWriter writer)
    {
        writer.Write(Game);
        writer.Write(Puid);
        writer.Write(GameData);
    }

    public void Deserialise(NetworkReader reader)
    {
        Game = reader.ReadString();
        Puid = reader.ReadString();
        GameData = reader.ReadJObject();
    }
}
