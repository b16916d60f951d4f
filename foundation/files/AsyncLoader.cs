using System.Text;

namespace Tarvel;

/// <summary>
/// Loads whole files without holding up a frame. Callbacks come on the main thread, with null for a file that cannot be read.
/// </summary>
public sealed class AsyncLoader : MonoSingleton<AsyncLoader>
{
    private static readonly Logger logger = Logging.GetLogger(typeof(AsyncLoader));

    public static void LoadAsset(string assetPath, Action<string?> onAssetLoaded) =>
        LoadAsset(assetPath, errorIfMissing: true, onAssetLoaded);

    /// <summary>Loads a text file and calls back with its content, or null.</summary>
    /// <param name="errorIfMissing">Whether a file that cannot be read is logged.</param>
    public static void LoadAsset(string assetPath, bool errorIfMissing, Action<string?> onAssetLoaded) =>
        Load(assetPath, "textual", errorIfMissing, content => onAssetLoaded(content is null ? null : Encoding.UTF8.GetString(content)));

    public static void LoadBinaryAsset(string assetPath, Action<byte[]?> onAssetLoaded) =>
        LoadBinaryAsset(assetPath, errorIfMissing: true, onAssetLoaded);

    /// <inheritdoc cref="LoadAsset(string, bool, Action{string?})"/>
    public static void LoadBinaryAsset(string assetPath, bool errorIfMissing, Action<byte[]?> onAssetLoaded) =>
        Load(assetPath, "binary", errorIfMissing, onAssetLoaded);

    private static void Load(string path, string kind, bool errorIfMissing, Action<byte[]?> onLoaded) =>
        Async.Instance.Compute(
            () => File.ReadAllBytes(path),
            onLoaded,
            fault =>
            {
                if (errorIfMissing)
                    logger.LogError($"AsyncLoader: Error loading {kind} asset at file:///{path}: {fault.Message}");
                onLoaded(null);
            }
        );
}
