namespace Tarvel;

/// <summary>Makes the entities that belong to the server itself, as soon as it listens.</summary>
public sealed class NetworkServerAuthorityPrefabSpawner : Component
{
    public Template[] ServerAuthorityEntitiesToSpawn = [];

    // Spawns at start, not at creation: the server may come later in the scene, and asking for it then would create a second one.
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
