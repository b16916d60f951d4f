namespace Tarvel.Infrastructure;

/// <summary>Starts the roles that the configuration gives this process, and loads the first scene once the client role is up.</summary>
public sealed class SharedLoader : Component
{
    [SceneField]
    public required string firstScene;

    protected override void OnStarted()
    {
        var scenes = World.Scenes;
        NetworkBootstrap.BootstrapNetwork(autoLoginClient: false).OnClientEnabled += _ => scenes.Load(firstScene);
    }
}
