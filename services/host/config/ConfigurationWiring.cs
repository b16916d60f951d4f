using System.Reflection;
using static Tarvel.Infrastructure.NetworkServiceConfig;

namespace Tarvel.Infrastructure;

/// <summary>Makes every remote configuration manager load its built-in file or listen to the configuration service.</summary>
public sealed class ConfigurationWiring() : ServiceWiring(NetworkServiceType.CONFIGURATION_MANAGEMENT)
{
    /// <summary>Returns the singleton of every <see cref="RemoteConfigManager{T, TConfig}"/> in the program.</summary>
    public static IEnumerable<IRemoteConfigManager> GetManagers()
    {
        const BindingFlags InheritedStatic = BindingFlags.Public | BindingFlags.Static | BindingFlags.FlattenHierarchy;
        return KnownTypes
            .ThatAre<IRemoteConfigManager>()
            .Select(static type => (IRemoteConfigManager)type.GetProperty("Instance", InheritedStatic)!.GetValue(null)!);
    }

    protected internal override void Wire(NetworkServices host, NetworkService? entry)
    {
        if (entry is null)
            return;
        foreach (var manager in GetManagers())
        {
            if (entry.connectionMode == NetworkServiceConnectionMode.MOCK)
                manager.TryLoadBuiltInConfig(onInvalid: host.World.Application.Fail);
            else
                manager.RegisterRemoteCallbacks(host.JsonRpcServer);
        }
    }
}
