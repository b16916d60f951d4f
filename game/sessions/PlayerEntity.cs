using Tarvel.Infrastructure;

/// <summary>What a player is made of, on the server and on their own client. A new feature adds its halves to these lists.</summary>
public static class PlayerEntity
{
    private const string NetworkTypeId = "User";

    /// <summary>The server halves. They import their profile blocks, and start, in this order.</summary>
    public static Component[] CreateServerComponents() =>
        [
            // One on each line.
            new TimeOffsetServer(),
            new OnlineUserServer(),
        ];

    /// <summary>The client halves.</summary>
    public static Component[] CreateClientComponents() =>
        [
            // One on each line.
            new TimeOffsetClient(),
            new OnlineUserClient(),
        ];

    /// <summary>Only its owner sees a player's entity. Players learn about each other through presence and lobbies.</summary>
    public static Template CreateServerTemplate(Func<Component[]> createComponents) =>
        CreateTemplate("ServerUser", () => [new NetworkVisibleToOne(), .. createComponents()]);

    public static Template CreateClientTemplate(Func<Component[]> createComponents) => CreateTemplate("ClientUser", createComponents);

    /// <summary>Stands in for the player's entity while the client has no server.</summary>
    public static Template CreateOfflineTemplate() =>
        new(
            "OfflineUser",
            static () => new SceneObject("OfflineUser") { SurvivesSceneChange = true, Components = [new OfflineUserClient()] }
        );

    private static Template CreateTemplate(string name, Func<Component[]> createComponents) =>
        new(
            name,
            () =>
            {
                var entity = new NetworkEntity { networkTypeId = NetworkTypeId, dataSyncMode = NetworkEntityDataSyncMode.EVERY_UPDATE };
                return new SceneObject(name) { Components = [entity, .. createComponents()] };
            }
        );
}
