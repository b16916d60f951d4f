using System.Numerics;
using Desktop;

const string DeckId = "Mountain";

var (scene, folder) = args switch
{
    ["simple" or "amqp", var named] => (args[0], named),
    ["simple", var named, "ai"] => (args[0], named),
    [var named] => ("tester", named),
    _ => ("", ""),
};
if (!Directory.Exists(folder))
{
    Console.Error.WriteLine("usage: tools/load-test FOLDER | simple FOLDER [ai] | amqp FOLDER");
    Console.Error.WriteLine("The clients play with a built-in deck, so their server needs \"isProductionServer\": false in its settings.");
    return 2;
}

using var shell = new ProcessShell();
var world = shell.World;
using var current = world.Enter();
world.Application.ConfigFolders.Add(Path.GetFullPath(folder));
if (!shell.TryOpenFolders(defaultDataName: $"duskmire-{scene}"))
    return world.Application.ExitCode;
if (!shell.RunUntil(static () => ClientNetworkConfig.Instance.IsInitialised && ServerSystemConfig.Instance.IsInitialised))
    return world.Application.ExitCode;

// Several of these share a machine, and must not show up among a real player's nearby players.
ClientNetworkConfig.Instance.discoveryListenPort = 0;
ClientRoot.Declare(world);
var deck = CardsAsset.Instance.Single(static deck => deck.Id == DeckId);
if (scene == "amqp")
    RunBrokerTest();
else if (scene == "simple")
    RunSimpleClient(args is [_, _, "ai"] ? LobbyType.Private : LobbyType.Matchmade);
else
    RunLoadTester();
return world.Application.ExitCode;

void RunBrokerTest()
{
    var location = ProcessEnvironment.Instance.Read("SERVER_LOCATION");
    if (ServerSystemConfig.Instance.rabbitMqConfig?.GetEndpointForServerLocation(location) is { } endpoint)
        AMQPTest.Start(endpoint);
    else
        world.Application.Fail($"{ServerSystemConfig.Instance.ConfigFilePath} names no broker.");
    MainLoop.Run(world);
}

void RunLoadTester()
{
    var secrets = new SecretFolder(Path.Combine(world.Application.PersistentFolder!, "secrets"));
    world.Set(new HostSecrets { MonitorWord = secrets.GetOrCreateWord("monitorWord") });
    var screen = world.Get<Screen>();
    screen.Size = screen.NativeSize = new Vector2(UIRoot.Width, UIRoot.Height);
    screen.IsSoftwareRendered = true;
    if (AddFrontEnd())
        world.Add(new SceneObject(nameof(LoadTester)) { Components = [new LoadTester(deck)] });
    MainLoop.Run(world);
}

void RunSimpleClient(LobbyType lobbyType)
{
    try
    {
        using var window = new Window("Duskmire: simple client");
        window.Show(world);
        if (AddFrontEnd())
            world.Add(new Simple(deck, lobbyType).Build());
        window.Run(world);
    }
    catch (WindowException exception)
    {
        world.Application.Fail(exception.Message);
    }
}

// The front end needs the client role.
bool AddFrontEnd()
{
    var bootstrap = NetworkBootstrap.BootstrapNetwork(autoLoginClient: false);
    if (!shell.RunUntil(() => bootstrap.IsClientEnabled))
        return false;
    world.Add(FormationFrontEnd.Create());
    return true;
}
