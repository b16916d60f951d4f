using static Tarvel.Infrastructure.NetworkServiceConfig;

namespace Tarvel.Infrastructure;

// The admin commands that reload remote configurations.
public sealed partial class NetworkServices
{
    [Command("reloadstoreconfig", "Reloads the configuration for the store")]
    public static void ReloadStoreConfig(AdminCommandManager commandManager, CommandContext commandContext) =>
        ReloadConfig("storeConfig.json", commandContext);

    [Command("reloadadvertconfig", "Reloads the configuration for adverts")]
    public static void ReloadAdvertConfig(AdminCommandManager commandManager, CommandContext commandContext) =>
        ReloadConfig("advertConfig.json", commandContext);

    // By the name of its file, so that a manager may live in the game's assembly.
    private static void ReloadConfig(string configFileName, CommandContext commandContext) =>
        NetworkServiceConfig.WhenAvailable(config =>
        {
            if (!config.TryGetService(NetworkServiceType.CONFIGURATION_MANAGEMENT, out var entry))
                return;
            if (entry.connectionMode != NetworkServiceConnectionMode.MOCK)
            {
                commandContext.Log("Can only reload config in mock mode");
                return;
            }
            var manager = ConfigurationWiring.GetManagers().Single(manager => manager.ConfigFileName == configFileName);
            commandContext.Log("Reloading config");
            manager.TryLoadBuiltInConfig(onInvalid: logger.LogError);
        });
}
