/// <summary>Pushes the built-in remote configurations, as their files are now, to each game server whose link opens.</summary>
public sealed class ConfigurationBackend() : BackendService(NetworkServiceType.CONFIGURATION_MANAGEMENT)
{
    public override bool UsesMock => false;

    protected override void MapMethods() => Backend.Servers.Connected += PushAll;

    private static void PushAll(GameServerLink server)
    {
        foreach (var manager in ConfigurationWiring.GetManagers())
        {
            var path = ServerSystemConfig.FindChangeInProductionFile(manager.ConfigFileName);
            if (!File.Exists(path))
                continue;
            var file = Json.ParseObject(File.ReadAllText(path));
            server.Notify(manager.NotificationName, file.Required<int>("version"), new JObject { ["config"] = file["config"] });
        }
    }
}
