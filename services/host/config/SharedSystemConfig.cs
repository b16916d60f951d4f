using Newtonsoft.Json.Linq;

namespace Tarvel.Infrastructure;

/// <summary>The settings that server and client have in common.</summary>
public sealed class SharedSystemConfig : JsonConfigSingleton<SharedSystemConfig, JObject>
{
    public const string configFilename = "sharedSystemConfig.json";
    public const string sharedStreamingAssetsDirectoryName = "Shared";
    public const int currentVersion = 1;

    public static readonly string changeInProductionSubPath = Path.Combine(sharedStreamingAssetsDirectoryName, "ChangeInProduction");

    public int version;
    public string? googlePlayServerClientId;
    public GameId gameId;

    protected override string ConfigFileName => Path.Combine(changeInProductionSubPath, configFilename);

    protected override void DeserialiseJsonConfig(JObject json)
    {
        version = json.Required<int>(nameof(version));
        googlePlayServerClientId = json.Text(nameof(googlePlayServerClientId));
        gameId = (GameId)json.Optional<int>(nameof(gameId));
    }
}
