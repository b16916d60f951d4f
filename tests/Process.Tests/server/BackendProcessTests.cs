using System.Diagnostics;
using System.Security.Cryptography.X509Certificates;
using Newtonsoft.Json.Linq;

/// <summary>The backend tool as a process of its own, with game servers that use the folder it writes.</summary>
public sealed class BackendProcessTests : IDisposable
{
    private static readonly TimeSpan MaxWait = TimeSpan.FromSeconds(120);

    private readonly DirectoryInfo data = Directory.CreateTempSubdirectory("duskmire-");
    private readonly int discoveryPort = FreePorts.Find(Backend.PortCount);

    private string ServerConfigFolder => Path.Combine(data.FullName, "server-config");

    public void Dispose() => data.Delete(recursive: true);

    [Fact]
    public async Task ServersFindARestartedBackendAndCallsInFlightFailOnce()
    {
        using var backend = StartBackend();
        var oldUrl = backend.WaitFor("DISPLAYNAME:");

        // One server is the real program, seen through its admin page. The other runs here, so that the test can make calls.
        using var installation = new Installation();
        installation.Environment[ProcessShell.ConfigVariable] = ServerConfigFolder + Path.PathSeparator + installation.ConfigFolder;
        using var program = installation.Start();
        using var admin = new HttpClient(new SocketsHttpHandler { UseProxy = false }) { BaseAddress = new Uri(program.WaitFor("Admin:")) };
        using var cluster = new TestCluster { UsesSockets = true };
        var server = cluster.StartServer(UseBackendFolder, waitsForServices: false);
        var names = (NetworkServiceConnection)server.Services.DisplayNameService!;
        await RunUntilLinked(oldUrl);

        List<bool> results = [];
        backend.Send(ChildProcess.Signal.Stop);
        for (var call = 0; call < 3; call++)
            LookUp();
        backend.Send(ChildProcess.Signal.Kill);
        backend.WaitForExit();

        using var restarted = StartBackend();
        restarted.WaitFor("DISPLAYNAME:").ShouldBe(oldUrl);
        await RunUntilLinked(oldUrl);
        LookUp();
        cluster.StepUntil(() => results.Count >= 4);
        results.ShouldBe([false, false, false, true]);

        program.Send(ChildProcess.Signal.Terminate);
        program.WaitForExit().ShouldBe(0, program.Output);
        var key = File.ReadAllText(Path.Combine(data.FullName, "secrets", "environmentKey"));
        string.Join('\n', [program.Output, backend.Output, restarted.Output, .. cluster.LogLines]).ShouldNotContain(key);

        void LookUp() =>
            server.Do(() =>
                server.Services.DisplayNameService!.LookupDisplayName(new ProfileId("User", "nobody"), (found, _) => results.Add(found))
            );

        async Task RunUntilLinked(string url)
        {
            const double FrameSeconds = 0.02;
            var waited = Stopwatch.StartNew();
            while (true)
            {
                var links = JObject.Parse(await admin.GetStringAsync("/json-rpc-network/status", TestContext.Current.CancellationToken));
                if ((string?)links[url] == "Open" && names.IsConnected && names.Connection!.RemoteEndPoint == url)
                    return;
                waited.Elapsed.ShouldBeLessThan(MaxWait, $"{links}\n{program.Output}\n{string.Join('\n', cluster.Errors)}");
                cluster.Step(seconds: FrameSeconds);
            }
        }
    }

    [Fact]
    public void AWrongKeyGetsNoAnswer()
    {
        using var backend = StartBackend();
        var authority = X509CertificateLoader.LoadCertificateFromFile(
            Path.Combine(ServerConfigFolder, ServerSystemConfig.changeInProductionSubPath, "authority.crt")
        );
        using var peer = new RawRpcPeer(new SocketWebTransport(), backend.WaitFor("DISCOVERY:"), authority);
        peer.Verify("backend", "wrong");
        peer.Request("register", id: 1);
        peer.Verify("backend", File.ReadAllText(Path.Combine(data.FullName, "secrets", "environmentKey")));
        peer.Request("register", id: 2);

        // Replies keep their order, so the first request was not answered.
        SpinWait.SpinUntil(() => !peer.Received.IsEmpty, MaxWait).ShouldBeTrue(backend.Output);
        ((int)peer.Received.First()["id"]!).ShouldBe(2);
    }

    private ChildProcess StartBackend()
    {
        var environment = new Dictionary<string, string?>
        {
            [ProcessShell.DataVariable] = data.FullName,
            [ProcessShell.ConfigVariable] = null,
        };
        var backend = new ChildProcess(ChildProcess.FindProgram("BackendTool", "BackendTool"), environment, $"{discoveryPort}");
        backend.WaitFor("./serve");
        return backend;
    }

    private void UseBackendFolder(World world)
    {
        world.Application.ConfigFolders.Insert(0, ServerConfigFolder);
        NetworkServiceConfig.Instance.ReadFromFiles();
    }
}
