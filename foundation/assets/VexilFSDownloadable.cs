namespace Tarvel;

/// <summary>Something that the download queue can fetch.</summary>
public interface VexilFSDownloadable
{
    /// <summary>Called once with the result of the download and the server's response.</summary>
    void OnDownloadComplete(bool success, byte[]? data);

    /// <summary>Relative to the server's root; two records with the same path are one download.</summary>
    string GetDownloadPath();

    /// <summary>Returns the download's priority. Higher values are downloaded first.</summary>
    int GetDownloadPriority();

    /// <summary>A larger response counts as a failed download.</summary>
    long GetMaxDownloadBytes() => Web.MaxResponseBytes;
}
