using Newtonsoft.Json.Linq;

namespace Tarvel.Infrastructure;

/// <summary>
/// Holds settings that the configuration service pushes, or that come from a built-in file when that service is a mock.
/// The host and the backend find every subclass by themselves.
/// </summary>
public abstract class RemoteConfigManager<T, TConfig>(string configFileName, string notificationName, int maxSupportedConfigVersion)
    : MonoSingleton<T>,
        IRemoteConfigManager
    where T : RemoteConfigManager<T, TConfig>
    where TConfig : class
{
    public string ConfigFileName => configFileName;

    public string NotificationName => notificationName;

    /// <summary>Null until the first configuration has arrived.</summary>
    public TConfig? Config
    {
        get;
        set
        {
            var old = field;
            field = value;
            OnConfigChanged(old, value);
        }
    }

    public virtual void TryLoadBuiltInConfig() =>
        AsyncLoader.LoadAsset(
            ServerSystemConfig.FindChangeInProductionFile(configFileName),
            text =>
            {
                if (text is null)
                    return;
                var file = Json.ParseObject(text);
                Apply(file.Required<int>("version"), file);
            }
        );

    public void RegisterRemoteCallbacks(JsonRpcServer jsonRpcServer) =>
        jsonRpcServer.RegisterNotificationHandler(
            notificationName,
            maxSupportedConfigVersion,
            (_, parameters, version) => Apply(version, parameters)
        );

    protected abstract TConfig ConvertJson(int version, JObject configJson);

    protected abstract void OnConfigChanged(TConfig? oldConfig, TConfig? newConfig);

    private void Apply(int version, JContainer? document)
    {
        var config = document?["config"] as JObject ?? throw new InvalidDataException($"{configFileName}: config must be an object");
        Config = ConvertJson(version, config);
    }
}
