using Newtonsoft.Json.Linq;

/// <summary>Logging in to the real program over UDP.</summary>
public sealed class LoginProcessTests : IDisposable
{
    private const string Ready = "Ctrl-C";

    private readonly Installation installation = new();
    private readonly TestCluster cluster = new() { UsesSockets = true };
    private readonly SecretWatch secrets = new();
    private readonly List<ChildProcess> processes = [];

    public void Dispose()
    {
        var lines = processes.SelectMany(static process => process.Lines).Concat(cluster.LogLines).ToList();
        processes.ForEach(static process => process.Dispose());
        cluster.Dispose();
        installation.Dispose();
        secrets.FindLeaks(lines).ShouldBeEmpty();
    }

    [Fact]
    public void WithMocksAPlayerFindsNameAndStateAgain() => PlayAcrossARestart(static _ => { });

    [Fact]
    public async Task BehindTheLoadBalancerAPlayerFindsNameAndStateAgainAndAKeyAdmitsOneLogin()
    {
        var backendData = Path.Combine(installation.DataFolder, "backend");
        var environment = new Dictionary<string, string?>
        {
            [ProcessShell.DataVariable] = backendData,
            [ProcessShell.ConfigVariable] = null,
        };
        var backend = new ChildProcess(ChildProcess.FindProgram("BackendTool", "BackendTool"), environment, "0");
        processes.Add(backend);
        var url = backend.WaitFor("Clients ask for a server at");
        installation.AddConfigFolder(backend.WaitFor("./serve"));
        installation.Set("Server", "serverSystemConfig.json", "behindLoadBalancer", true);
        secrets.Add(File.ReadAllText(Path.Combine(backendData, "secrets", "environmentKey")).Trim());

        var ada = PlayAcrossARestart(UseLoadBalancer);
        ada.Do(ada.User.Logout);

        using var http = new HttpClient();
        var form = ada.Get(static () => ClientLoginProvider.CreateLoadBalancerRequest(ClientSystemConfig.ServerLocation.None));
        var answer = await http.PostAsync(url, new FormUrlEncodedContent(form!), TestContext.Current.CancellationToken);
        var key = (string)JObject.Parse(await answer.Content.ReadAsStringAsync(TestContext.Current.CancellationToken))["accessKey"]!;
        secrets.Add(key);
        var login = ada.CreateLoginMessage() with { AccessKey = key };
        ada.SendLogin(login with { DeviceId = "first" }).ShouldBe(LoginResultCode.SUCCEEDED);

        var bo = cluster.StartRemoteClient(installation.GamePort, UseLoadBalancer);
        bo.SendLogin(login with { DeviceId = "second" }).ShouldBe(LoginResultCode.FAILED_INVALID_ACCESS_TOKEN);
        bo.Restart();
        bo.World.Get<ClientSystemConfig>().clientVersion = "0.1.0";
        bo.TryLogIn().ShouldBe(LoginResultCode.FAILED_INVALID_CLIENT_VERSION);

        void UseLoadBalancer(World world)
        {
            ClientSystemConfig.Instance.loadBalancedMode = true;
            ClientSystemConfig.Instance.loadBalancerURL = url;
        }
    }

    private TestGameClient PlayAcrossARestart(Action<World> configureClient)
    {
        installation.AddConfigFolder(TestKeys.Folder);
        var server = StartServer();
        var ada = cluster.StartRemoteClient(installation.GamePort, configureClient + SecretWatch.LogEverything);
        secrets.Add(ada.CreateLoginMessage().DeviceKey);
        secrets.Add(installation.ReadSecret("monitorWord").Trim());
        LogIn(ada);
        ada.TakeName("Ada").Success.ShouldBeTrue();
        ada.Do(ada.User.RequestTogglePrivateMode);
        cluster.StepUntil(() => ada.User.PrivateMode);

        server.Send(ChildProcess.Signal.Terminate);
        server.WaitForExit().ShouldBe(0, server.Output);
        ada.Restart();
        ada.Do(ada.Client.LoginOffline);
        ada.Get(static () => Client.User!.DisplayName).ShouldBe(new DisplayName("Ada", 1));

        StartServer();
        LogIn(ada);
        ada.User.DisplayName.ShouldBe(new DisplayName("Ada", 1));
        ada.User.PrivateMode.ShouldBeTrue();
        return ada;
    }

    private ChildProcess StartServer()
    {
        var server = installation.Start();
        processes.Add(server);
        server.WaitFor(Ready);
        return server;
    }

    /// <summary>A server that has just started needs a moment to reach its services and the load balancer.</summary>
    private void LogIn(TestGameClient client)
    {
        var result = LoginResultCode.FAILED_NETWORK_SERVICES_DOWN;
        cluster.StepUntil(() =>
        {
            result = client.TryLogIn();
            var isTooEarly =
                result is LoginResultCode.FAILED_NETWORK_SERVICES_DOWN or LoginResultCode.FAILED_CLIENT_LOAD_BALANCER_NO_SERVERS;
            if (isTooEarly)
                MainLoop.Sleep(0.1);
            return !isTooEarly;
        });
        result.ShouldBe(LoginResultCode.SUCCEEDED);
    }
}
