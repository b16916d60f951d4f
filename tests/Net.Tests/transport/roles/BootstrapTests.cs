public sealed class BootstrapTests : IDisposable
{
    private readonly World world = new(randomSeed: 1);
    private readonly TempFolder content = new();
    private readonly List<string> events = [];
    private readonly List<string> errors = [];

    public BootstrapTests()
    {
        world.Application.ContentFolder = content.FullName;
        world.Get<NetworkTransport>().Wire = new MemoryTransport();
        world.Log.Written += (type, text, _) =>
        {
            if (type is LogType.Error or LogType.Exception)
                errors.Add(text);
        };
        foreach (var role in (string[])["Server", "Client"])
            world.Scenes.Declare(
                role,
                () =>
                {
                    events.Add($"{role} scene");
                    return [new SceneObject(role)];
                }
            );
        Write(
            "Shared",
            "sharedNetworkConfig.json",
            """{ "version": 1, "disconnectTimeout": 10000, "pingTimeout": 2000, "networkDropThreshold": 20, "overflowDropThreshold": 20 }"""
        );
    }

    public void Dispose()
    {
        world.Dispose();
        content.Dispose();
    }

    [Fact]
    public void TheServerStartsBeforeTheClient()
    {
        WriteServer(""" "Scenes/Server.scene" """);
        WriteClient();
        BringUp(autoLogin: true);
        events.ShouldBe(["Server scene", "server", "Client scene", "client True", "all"]);
        world.Find<NetworkBootstrap>()!.Object.Children.Select(child => child.Name).ShouldBe(["Server", "Client"]);
        world.Scenes.IsLoaded("Server").ShouldBeFalse();

        // A late subscriber is called at once, with the first caller's argument.
        using var _ = world.Enter();
        events.Clear();
        NetworkBootstrap.WhenClientEnabled(autoLogin => events.Add($"late {autoLogin}"));
        events.ShouldBe(["late True"]);
        errors.ShouldBeEmpty();
    }

    [Fact]
    public void WithoutFilesThereAreNoRoles()
    {
        BringUp(autoLogin: false);
        events.ShouldBe(["all"]);
    }

    [Fact]
    public void ARoleWithoutASceneNeedsNone()
    {
        WriteServer("null");
        BringUp(autoLogin: false);
        events.ShouldBe(["server", "all"]);
    }

    [Theory]
    [InlineData("\"Scenes/Nowhere.scene\"", "Invalid server scene: Scenes/Nowhere.scene")]
    [InlineData("\"\"", "Invalid server scene: ")]
    public void AMissingSceneIsAnError(string path, string complaint)
    {
        WriteServer(path);
        BringUp(autoLogin: false, until: () => errors.Exists(error => error.Contains(complaint)));
        events.ShouldBeEmpty();
    }

    [Theory]
    [InlineData("""{ "version": 1 }""", "listenPort is missing")]
    [InlineData("""{ "version": 1, "listenPort": "many" }""", "many")]
    [InlineData("""{ "version": 1, "listenPort": 65536 }""", "listenPort is invalid")]
    [InlineData("""[1]""", "serverNetworkConfig.json")]
    public void AProgramWithABrokenConfigurationEndsAndSaysWhy(string text, string reason)
    {
        Write("Server", "serverNetworkConfig.json", text);
        BringUp(autoLogin: false, until: () => world.Application.IsQuitting);
        errors.ShouldHaveSingleItem().ShouldContain(reason);
        world.Application.ExitCode.ShouldBe(1);
        events.ShouldBeEmpty();
    }

    [Fact]
    public void TheShippedConfigurationLoadsWithoutErrors()
    {
        using var shipped = new World();
        using var _ = shipped.Enter();
        shipped.Log.Written += (_, text, _) => errors.Add(text);
        var server = ServerNetworkConfig.Instance;
        var client = ClientNetworkConfig.Instance;
        var shared = SharedNetworkConfig.Instance;
        shipped.StepUntil(() => server.IsInitialised && client.IsInitialised && shared.IsInitialised);
        errors.ShouldBeEmpty();
        SharedNetworkConfig.Instance.pingTimeout.ShouldBe(2000u);
    }

    private void BringUp(bool autoLogin, Func<bool>? until = null)
    {
        using (world.Enter())
        {
            var bootstrap = NetworkBootstrap.BootstrapNetwork(autoLogin);
            NetworkBootstrap.BootstrapNetwork(!autoLogin).ShouldBeSameAs(bootstrap);
            bootstrap.OnServerEnabled += () => events.Add("server");
            bootstrap.OnClientEnabled += isWanted => events.Add($"client {isWanted}");
            bootstrap.OnInitialised += () => events.Add("all");
        }
        world.StepUntil(until ?? (() => events.Contains("all")));
    }

    private void WriteServer(string scene) =>
        Write(
            "Server",
            "serverNetworkConfig.json",
            $$"""
            {
              "version": 1, "serverScenePath": {{scene}}, "listenAddress": "0.0.0.0", "listenPort": 8888, "maxConnections": 100,
              "maxCombinedReliableMessageSize": 100, "maxCombinedReliableMessageCount": 10, "maxSentMessageQueueSize": 128,
              "maxPerConnectionSentMessageQueueSize": 16, "isAvailable": true
            }
            """
        );

    private void WriteClient() =>
        Write(
            "Client",
            "clientNetworkConfig.json",
            """
            {
              "version": 1, "clientScenePath": "Scenes/Client.scene", "staticConnectPort": 8888, "isAvailable": true,
              "randomiseClientIds": false, "useSimulator": false, "minInDelay": 0, "maxInDelay": 0, "minOutDelay": 0, "maxOutDelay": 0,
              "packetLossPercentage": 0
            }
            """
        );

    private void Write(string role, string name, string text)
    {
        var folder = Directory.CreateDirectory(Path.Combine(content.FullName, role, "ChangeInProduction"));
        File.WriteAllText(Path.Combine(folder.FullName, name), text);
    }
}
