using Newtonsoft.Json.Linq;
using static Tarvel.Infrastructure.NetworkServiceConfig;

// A whole service in one file, as the example of docs/services.md. A real one has a file for each of these types.

/// <summary>Keeps named counters. A change is announced to the game servers by the notification "tallyChanged".</summary>
public interface TallyService : ServiceConnection
{
    /// <summary>Adds to a counter and calls back with its new total. A total cannot go below zero.</summary>
    void Add(string name, long amount, Action<TallyResult, long> onComplete);
}

public enum TallyResult
{
    Success,
    BelowZero,
    Failed,
    NotConnected,
}

public sealed class MockTallyService : MockServiceConnection, TallyService
{
    private readonly Dictionary<string, long> totals = [];

    public void Add(string name, long amount, Action<TallyResult, long> onComplete)
    {
        var total = totals.GetValueOrDefault(name) + amount;
        if (total < 0)
        {
            onComplete(TallyResult.BelowZero, 0);
            return;
        }
        totals[name] = total;
        NetworkServices.Instance.JsonRpcServer.SimulateNotification("tallyChanged", version: 1, new JObject { ["name"] = name });
        onComplete(TallyResult.Success, total);
    }
}

public sealed class NetworkTallyService : NetworkServiceConnection, TallyService
{
    public const int ErrorBelowZero = 1;

    public void Add(string name, long amount, Action<TallyResult, long> onComplete) =>
        Request(
            new RpcRequest("add", Version: 1, new JObject { ["name"] = name, ["amount"] = amount })
            {
                DescribeError = static error => error.code == ErrorBelowZero ? null : $"TallyService: Error adding. Error: {error}",
            },
            readResult: static result => (Result: TallyResult.Success, Total: (long)result["total"]!),
            readError: static error => (ToResult(error), 0),
            outcome => onComplete(outcome.Result, outcome.Total)
        );

    private static TallyResult ToResult(RpcError error) =>
        error.IsNotConnected ? TallyResult.NotConnected
        : error.code == ErrorBelowZero ? TallyResult.BelowZero
        : TallyResult.Failed;
}

public sealed class TallyWiring() : ServiceWiring<TallyService>(Type)
{
    /// <summary>A type that no real service of the game server has.</summary>
    public const NetworkServiceType Type = (NetworkServiceType)99;

    protected override bool IsNeededForLogin => true;

    protected override TallyService CreateMock(NetworkServices host) => new MockTallyService();

    protected override TallyService CreateClient(NetworkServices host) => new NetworkTallyService();

    protected override void OnWired(NetworkServices host, TallyService service) =>
        host.JsonRpcServer.RegisterNotificationHandler(
            "tallyChanged",
            currentVersion: 1,
            (_, parameters, _) => host.World.Get<ChangedTallies>().Add((string)parameters!["name"]!)
        );
}

/// <summary>The names that a game server was notified of.</summary>
public sealed class ChangedTallies : List<string>;

public sealed class TallyBackend() : BackendService(TallyWiring.Type)
{
    protected override void MapMethods()
    {
        var mock = Mocks.GetService<TallyService>()!;
        Request(
            "add",
            version: 1,
            (RpcCall call, string name, long amount) =>
                mock.Add(
                    name,
                    amount,
                    (result, total) =>
                    {
                        if (result == TallyResult.Success)
                            call.Reply(new { total });
                        else
                            call.Fail(NetworkTallyService.ErrorBelowZero, "Below zero");
                    }
                )
        );
        Forward("tallyChanged", version: 1);
    }
}
