namespace Tarvel;

public enum VexilFSMode
{
    /// <summary>For development: a bundle is a plain folder of the built-in assets.</summary>
    SIMULATED,

    /// <summary>Uses only bundles that were shipped or downloaded earlier.</summary>
    LOCAL,

    /// <summary>Asks the content server for the newest index, and downloads missing bundles.</summary>
    REMOTE,
}

/// <summary>Where the asset file system finds its bundles.</summary>
/// <param name="ServerUrl">The root of the content server, with a slash at its end.</param>
/// <param name="StreamingAssetsDir">The folder among the program's own files.</param>
/// <param name="PersistentStorageDir">The folder in the persistent storage.</param>
public sealed record VexilFSConfiguration(
    VexilFSMode Mode,
    string ServerUrl,
    string ServerPassword,
    string BuildTarget,
    string BuildSubtarget,
    string Language,
    string BuildVersion,
    string StreamingAssetsDir,
    string PersistentStorageDir
)
{
    public static string MakeServerUrl(string urlRoot, string productName, string buildType) => $"{urlRoot}/{productName}/{buildType}/";

    /// <summary>Leaves out the password, because the text may be logged.</summary>
    public override string ToString() => $"{Mode} {ServerUrl} {BuildTarget} {BuildVersion}";
}
