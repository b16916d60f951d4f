namespace Tarvel;

/// <summary>Something that the disk cache can load and store.</summary>
public interface VexilFSCacheable
{
    void TryLoadFromCache(string pathToLoadFrom, Action<bool> onComplete);

    void SaveToCache(string pathToSaveTo, Action onComplete);

    /// <summary>Called once with the result of a lookup.</summary>
    void OnLoadComplete(bool success);

    /// <summary>Returns the file's path relative to the cache's folders.</summary>
    string GetCachePath();

    /// <summary>The version that is wanted; null accepts any.</summary>
    string? GetExpectedHash();
}
