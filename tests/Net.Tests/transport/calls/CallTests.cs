[NetworkSyncId("Score")]
public class ScoreServer : NetworkBehaviour
{
    public readonly SyncValueInt points = new();

    [NetworkRPC]
    private void Add(int amount, Action<int> reply)
    {
        points.Value += amount;
        AfterNextSync(reply, points.Value);
    }
}

[NetworkSyncId("Score")]
public class ScoreClient : NetworkBehaviour
{
    public readonly SyncValueInt points = new();
    public readonly List<(int Reply, int PointsThen)> replies = [];

    public void Add(int amount) => NetworkRPCWithReply<int>("Add", amount).HandleReply(reply => replies.Add((reply, points.Value)));
}

public class CallTests
{
    [Fact]
    public void ANewStateArrivesBeforeTheReplyThatSpeaksOfIt()
    {
        using var network = new TestNetwork(() => [new ScoreServer()], () => [new ScoreClient()]);
        var (ada, ben) = (network.Join(), network.Join());
        ada.Do<ScoreClient>(score => score.Add(3));
        network.Step(2);
        network.Errors.ShouldBeEmpty();
        ada.Get<ScoreClient>().replies.ShouldBe([(3, 3)]);
        ben.See<ScoreClient>(ada).points.Value.ShouldBe(3);
    }
}
