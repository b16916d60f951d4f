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
