/*
 * Waits for the server's and the shared settings, assembles the tree under the loader, then starts
 * the network; the tree replaces the loader when the server is enabled.
 */
namespace Tarvel.Infrastructure;

/// <summary>Builds the object "Server", with <see cref="NetworkServices"/> under it.</summary>
public sealed class ServerLoader : RoleLoader
{
    public required Template serverSceneTemplate;

    protected override void OnCreated() =>
        WhenConfigured<ServerSystemConfig>(() =>
        {
            var root = serverSceneTemplate.Instantiate(Object);
            root.Name = "Server";

            // Joins the tree before the handover, so it moves along with the root.
            var host = NetworkServices.Instance.Object;
            host.Name = "NetworkServices";
            host.SetParent(root, keepWorldPlacement: false);

            NetworkBootstrap.BootstrapNetwork(autoLoginClient: false).OnServerEnabled += () => HandOver(root);
        });
}
