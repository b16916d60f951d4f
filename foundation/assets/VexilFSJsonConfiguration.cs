using System.Text;
using Newtonsoft.Json;

namespace Tarvel;

public enum VexilFSJsonConfigurationStatusCode
{
    UNKNOWN,
    AVAILABLE,
    UNAVAILABLE,
    MISSING,
}

/// <summary>A JSON record that is downloaded or loaded from the cache, once. Invalid JSON counts as a missing file.</summary>
[JsonObject(MemberSerialization.OptIn)]
public abstract class VexilFSJsonConfiguration : VexilFSCacheable, VexilFSDownloadable
{
    private static readonly Logger logger = Logging.GetLogger(typeof(VexilFSJsonConfiguration));

    public VexilFSJsonConfigurationStatusCode Status { get; private set; }

    internal bool IsAvailable => Status == VexilFSJsonConfigurationStatusCode.AVAILABLE;

    internal bool IsMissing => Status == VexilFSJsonConfigurationStatusCode.MISSING;

    public void TryLoadFromCache(string pathToLoadFrom, Action<bool> onComplete) =>
        AsyncLoader.LoadAsset(pathToLoadFrom, errorIfMissing: false, json => onComplete(json is not null && TryFill(json)));

    public void SaveToCache(string pathToSaveTo, Action onComplete)
    {
        AtomicFile.Write(pathToSaveTo, JsonConvert.SerializeObject(this));
        onComplete();
    }

    public void OnLoadComplete(bool success) => End(success);

    public void OnDownloadComplete(bool success, byte[]? data) => End(success && TryFill(Encoding.UTF8.GetString(data!)));

    public abstract string GetCachePath();

    public abstract string? GetExpectedHash();

    public abstract string GetDownloadPath();

    public int GetDownloadPriority() => VexilFSDownloadQueue.PRIORITY_SYSTEM;

    /// <summary>Parsing needs over ten times the memory, and a stranger's server may have sent the record.</summary>
    public long GetMaxDownloadBytes() => 16 << 20;

    /// <summary>Validates the record, and throws a <see cref="JsonException"/> if it must not be used.</summary>
    protected virtual void Check() { }

    private void End(bool success) =>
        Status = success ? VexilFSJsonConfigurationStatusCode.AVAILABLE : VexilFSJsonConfigurationStatusCode.MISSING;

    private bool TryFill(string json)
    {
        try
        {
            JsonConvert.PopulateObject(json, this);
            Check();
            return true;
        }
        catch (JsonException exception)
        {
            logger.LogError($"{GetType().Name} is refused: {exception.Message}");
            return false;
        }
    }
}
