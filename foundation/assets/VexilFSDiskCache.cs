namespace Tarvel;

/// <summary>
/// Loads and stores files by hash. A file is valid only with a ".hash" file beside it that holds the wanted version. Downloaded
/// files are searched before shipped ones.
/// </summary>
internal sealed class VexilFSDiskCache
{
    private static readonly Logger logger = Logging.GetLogger(typeof(VexilFSDiskCache), LogType.Log, LogType.Error);
    private readonly string? persistentFolder;
    private readonly string streamingFolder;
    private HashSet<string> loadsInProgress = [];

    private enum Found
    {
        Nothing,
        Broken,
        Whole,
    }

    public VexilFSDiskCache(VexilFSConfiguration configuration)
    {
        var application = World.Current.Application;
        streamingFolder = Path.Combine(application.ContentFolder, configuration.StreamingAssetsDir);
        if (application.PersistentFolder is not { } persistent)
            return;
        persistentFolder = Path.Combine(persistent, configuration.PersistentStorageDir);
        Directory.CreateDirectory(persistentFolder);
        AtomicFile.RemoveUnfinished(persistentFolder, World.Current.Clock.UtcNow);
    }

    /// <summary>Forgets all running lookups, so that a late answer cannot complete a newer lookup.</summary>
    public void Reset() => loadsInProgress = [];

    public void LoadFromCache(VexilFSCacheable cacheable)
    {
        var loads = loadsInProgress;
        var cachePath = cacheable.GetCachePath();
        if (!loads.Add(cachePath))
            return;
        if (persistentFolder is null)
            LookAmongBuiltIn();
        else
            Load(
                cacheable,
                Path.Combine(persistentFolder, cachePath),
                found =>
                {
                    if (found == Found.Broken)
                        logger.LogWarning("VexilFS cache load from persistent storage failed, even though hash matched");
                    if (found == Found.Whole)
                        End(success: true);
                    else
                        LookAmongBuiltIn();
                }
            );

        void LookAmongBuiltIn()
        {
            var path = Path.Combine(streamingFolder, cachePath);
            Load(
                cacheable,
                path,
                found =>
                {
                    if (found == Found.Broken)
                        logger.Log($"VexilFS cache load from streaming assets failed - data load failed: {path}");
                    if (found == Found.Nothing)
                        logger.Log(
                            $"VexilFS cache load from streaming assets failed - hash present: {File.Exists(path + ".hash")}, path: {path}.hash"
                        );
                    End(found == Found.Whole);
                }
            );
        }

        void End(bool success)
        {
            if (!ReferenceEquals(loads, loadsInProgress))
                return;
            loads.Remove(cachePath);
            cacheable.OnLoadComplete(success);
        }
    }

    /// <summary>
    /// Replaces a file and its hash. The old hash is deleted first and the new one is written last. So a crash leaves a file
    /// without a hash, which is downloaded again, and never a damaged file that looks valid.
    /// </summary>
    public void SaveToCache(VexilFSCacheable cacheable)
    {
        if (persistentFolder is null)
            return;
        var path = Path.Combine(persistentFolder, cacheable.GetCachePath());
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            File.Delete(path + ".hash");
            cacheable.SaveToCache(path, () => AtomicFile.Write(path + ".hash", cacheable.GetExpectedHash() ?? ""));
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            logger.LogError($"VexilFS cannot keep {path}: {exception.Message}");
        }
    }

    /// <summary>The comparison is exact: a trailing line break makes a difference.</summary>
    public static bool CompareHashes(string found, string? expected) => expected is null || found == expected;

    private static void Load(VexilFSCacheable cacheable, string path, Action<Found> onComplete) =>
        AsyncLoader.LoadAsset(
            path + ".hash",
            errorIfMissing: false,
            hash =>
            {
                if (hash is null || !CompareHashes(hash, cacheable.GetExpectedHash()))
                    onComplete(Found.Nothing);
                else
                    cacheable.TryLoadFromCache(path, loaded => onComplete(loaded ? Found.Whole : Found.Broken));
            }
        );
}
