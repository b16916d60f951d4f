namespace Tarvel.Infrastructure;

/// <summary>What the host needs of a <see cref="RemoteConfigManager{T, TConfig}"/>, whatever its type arguments.</summary>
public interface IRemoteConfigManager
{
    string ConfigFileName { get; }

    string NotificationName { get; }

    /// <summary>Starts to load the built-in file. A missing or invalid file leaves the configuration as it is.</summary>
    /// <param name="onInvalid">Receives the reason why a file is invalid.</param>
    void TryLoadBuiltInConfig(Action<string> onInvalid);

    /// <summary>Lets the configuration service replace the configuration.</summary>
    void RegisterRemoteCallbacks(JsonRpcServer jsonRpcServer);
}
