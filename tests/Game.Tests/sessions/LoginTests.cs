using Tarvel.Infrastructure;

/// <summary>The whole road of a player, with every service a mock and again with the backend.</summary>
public abstract class LoginTests : IDisposable
{
    private readonly TestCluster cluster = new();
    private readonly TestServer server;

    private LoginTests(bool usesBackend)
    {
        if (usesBackend)
            cluster.StartBackend();
        server = cluster.StartServer();
    }

    public void Dispose()
    {
        cluster.Dispose();
        GC.SuppressFinalize(this);
    }

    [Fact]
    public void Name_and_state_are_found_again_after_a_restart_of_the_server()
    {
        var ada = cluster.StartPlayer(server, "Ada");
        var puid = ada.Puid;
        ada.DoOnServer<OnlineUserServer>(user => user.PrivateMode = true);

        server.Restart();
        cluster.StepUntil(() => !ada.Client.IsLoggedIn);
        ada.LogIn();

        ada.User.DisplayName.ShouldBe(new DisplayName("Ada", 1));
        ada.User.PrivateMode.ShouldBeTrue();
        ada.Puid.ShouldBe(puid);
        cluster.Errors.ShouldBeEmpty();
    }

    public sealed class WithMocks() : LoginTests(usesBackend: false);

    public sealed class WithBackend() : LoginTests(usesBackend: true);
}
