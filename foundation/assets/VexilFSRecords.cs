namespace Tarvel;

/// <summary>What the disk cache can find and keep.</summary>
public interface VexilFSCacheable
{
    void TryLoadFromCache(string pathToLoadFrom, Action<bool> onComplete);

    void SaveToCache(string pathToSaveTo, Action onComplete);

    /// <summary>Told once how a lookup ended.</summary>
    void OnLoadComplete(bool success);

    /// <summary>Relative to the cache's folders.</summary>
    string GetCachePath();

    /// <summary>The version that is wanted; null accepts any.</summary>
    string? GetExpectedHash();
}

/// <summary>What the download queue can fetch.</summary>
public interface VexilFSDownloadable
{
    /// <summary>Told once how the download ended, with what the server sent.</summary>
    void OnDownloadComplete(bool success, byte[]? data);

    /// <summary>Relative to the server's root; two records with the same path are one download.</summary>
    string GetDownloadPath();

    /// <summary>Higher goes first.</summary>
    int GetDownloadPriority();
}
