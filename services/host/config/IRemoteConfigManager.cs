namespace Tarvel.Infrastructure;

/// <summary>What the host needs of a <see cref="RemoteConfigManager{T, TConfig}"/>, whatever its type arguments.</summary>
public interface IRemoteConfigManager
{
    string ConfigFileName { get; }

    string NotificationName { get; }

    /// <summary>Starts to load the built-in file. A missing or invalid file leaves the configuration as it is.</summary>
    void TryLoadBuiltInConfig();

    /// <summary>Lets the configuration service replace the configuration.</summary>
    void RegisterRemoteCallbacks(JsonRpcServer jsonRpcServer);
}
