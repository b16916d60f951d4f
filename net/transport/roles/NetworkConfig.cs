using Newtonsoft.Json.Linq;

namespace Tarvel;

/// <summary>
/// Settings that a world reads from a file when someone first asks for them. Until <see cref="IsInitialised"/> they have
/// their defaults; a missing file leaves it at that.
/// </summary>
public abstract class NetworkConfig
{
    private static readonly Logger logger = Logging.GetLogger(typeof(NetworkConfig));

    private bool isLoading;

    public int version = 1;

    /// <summary>The file has been read, or there is none. Set before anyone asks, it keeps the file from being read.</summary>
    public bool IsInitialised { get; set; }

    private protected abstract string Path { get; }

    private protected virtual bool ErrorIfMissing => false;

    private protected abstract void Read(JObject file);

    private protected static T InstanceOf<T>()
        where T : NetworkConfig, new()
    {
        var config = World.Current.Get<T>();
        if (!config.isLoading && !config.IsInitialised)
            config.Load();
        return config;
    }

    private protected static string Folder(string role, string kind = "ChangeInProduction") =>
        System.IO.Path.Combine(World.Current.Application.ContentFolder, role, kind);

    /// <summary>The part of a scene's path that names it.</summary>
    private protected static string SceneIn(string? path) => path?.Split('/')[^1].Split('.')[0] ?? "";

    private void Load()
    {
        isLoading = true;
        AsyncLoader.LoadAsset(
            Path,
            ErrorIfMissing,
            text =>
            {
                try
                {
                    if (text is not null)
                        Read(SimpleJsonLoader.ParseJObject(text));
                    IsInitialised = true;
                }
                catch (Exception fault)
                {
                    // Half a configuration is worse than none, and the network would wait for it for ever.
                    logger.LogError($"{Path} cannot be read: {fault.Message}");
                    World.Current.Application.Quit();
                }
            }
        );
    }
}

internal static class ConfigFileExt
{
    /// <summary>A value that the file must have.</summary>
    public static T Required<T>(this JObject file, string key)
        where T : struct =>
        file.TryGetValue(key, StringComparison.Ordinal, out var value)
            ? value.ToObject<T>()
            : throw new InvalidDataException($"{key} is missing");

    public static T Optional<T>(this JObject file, string key, T defaultValue)
        where T : struct => file.ContainsKey(key) ? file.Required<T>(key) : defaultValue;

    /// <summary>A text, or null when the file leaves it out.</summary>
    public static string? Text(this JObject file, string key) => (string?)file[key];
}
