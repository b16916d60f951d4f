namespace Tarvel;

/// <summary>Makes the entities that belong to the server itself, as soon as it listens.</summary>
public sealed class NetworkServerAuthorityPrefabSpawner : Component
{
    public Template[] ServerAuthorityEntitiesToSpawn = [];

    // Not when it is created: the server may stand further down in the scene, and asking for it would make another.
    protected override void OnStarted()
    {
        if (NetworkServer.Instance.SocketId != -1)
            Spawn();
        else
            NetworkServer.Instance.OnServerStarted += Spawn;
    }

    private void Spawn()
    {
        foreach (var template in ServerAuthorityEntitiesToSpawn)
            NetworkServer.Instance.NetworkSpawnFromPrefab(template);
    }
}
