using Newtonsoft.Json;
using Newtonsoft.Json.Converters;

/// <summary>Describes the build of this program. The build writes it to "BuildInfo.json" in the content folder.</summary>
public sealed class BuildInfo
{
    private static readonly Logger logger = Logging.GetLogger(typeof(BuildInfo));

    public string? branch;
    public string? commitId;

    /// <summary>In UTC.</summary>
    [JsonConverter(typeof(JavaScriptDateTimeConverter))]
    public DateTime buildTime;
    public string? engineVersion;
    public string? buildTargetName;
    public string? buildSubtargetName;

    /// <summary>The first eight characters of <see cref="commitId"/>.</summary>
    [JsonIgnore]
    public string ShortCommitId => commitId is { Length: > 8 } ? commitId[..8] : commitId ?? "";

    /// <summary>Calls back once, in a later frame: with null if the file is missing or cannot be read.</summary>
    public static void Load(Action<BuildInfo?> onLoaded)
    {
        var path = Path.Combine(World.Current.Application.ContentFolder, "BuildInfo.json");
        AsyncLoader.LoadAsset(path, errorIfMissing: false, text => onLoaded(text is null ? null : Parse(text)));
    }

    private static BuildInfo? Parse(string text)
    {
        try
        {
            return JsonConvert.DeserializeObject<BuildInfo>(text);
        }
        catch (JsonException exception)
        {
            logger.LogError($"BuildInfo.json cannot be read: {exception.Message}");
            return null;
        }
    }
}
