namespace Tarvel;

/// <summary>Gives every new client the templates of the entities that the server may send.</summary>
public sealed class NetworkClientPrefabRegistry : Component
{
    public Template[] clientNetworkPrefabs = [];

    public void RegisterPrefabs(NetworkClient netClient)
    {
        foreach (var template in clientNetworkPrefabs)
            netClient.RegisterPrefab(template);
    }

    protected override void OnCreated() => Object.Get<NetworkClientFactory>()!.OnClientCreated += RegisterPrefabs;
}
