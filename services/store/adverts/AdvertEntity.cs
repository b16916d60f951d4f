namespace Tarvel.Infrastructure;

/// <summary>Spawns the entity that carries a server's adverts. Every client sees it.</summary>
public sealed class AdvertEntity : Component
{
    public static Template ClientTemplate { get; } = CreateTemplate<AdvertClient>();

    protected override void OnStarted() => NetworkServer.Instance.NetworkSpawnFromPrefab(CreateTemplate<AdvertServer>());

    private static Template CreateTemplate<THalf>()
        where THalf : NetworkBehaviour, new() =>
        new(
            "Adverts",
            static () =>
                new SceneObject("Adverts")
                {
                    Components =
                    [
                        new NetworkEntity { networkTypeId = "Adverts", dataSyncMode = NetworkEntityDataSyncMode.EVERY_UPDATE },
                        new THalf(),
                    ],
                }
        );
}
