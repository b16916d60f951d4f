using Tarvel.Infrastructure;

/// <summary>Ada and Bob, either on one server with the mocks or on two servers with the backend.</summary>
public abstract class SocialTest : IDisposable
{
    /// <summary>Enough for a change to pass from a client through both servers and the backend to another client.</summary>
    private const int SettleFrames = 30;

    protected SocialTest(bool usesBackend, Action<World>? configureClient = null)
    {
        if (usesBackend)
            Cluster.StartBackend();
        AdaServer = Cluster.StartServer();
        BobServer = usesBackend ? Cluster.StartServer() : AdaServer;

        // The first server learns of the second with its next heartbeat.
        var bobInstanceId = BobServer.Services.DiscoveryService!.GetOurInstanceId();
        Cluster.StepUntil(() => AdaServer.Services.DiscoveryService!.IsInstanceAvailable(bobInstanceId));

        Ada = Cluster.StartPlayer(AdaServer, "Ada", configureClient);
        Bob = Cluster.StartPlayer(BobServer, "Bob", configureClient);
        AdaPuid = Ada.Puid;
        BobPuid = Bob.Puid;
        BobId = Bob.ProfileId;
    }

    protected TestCluster Cluster { get; } = new();

    protected TestServer AdaServer { get; }

    protected TestServer BobServer { get; }

    protected TestGameClient Ada { get; }

    protected TestGameClient Bob { get; }

    protected string AdaPuid { get; }

    protected string BobPuid { get; }

    protected ProfileId BobId { get; }

    /// <summary>The entities that Ada's server follows.</summary>
    protected int FollowedCount => AdaServer.Get(static () => PresenceNotifier.Instance.FollowedCount);

    public void Dispose()
    {
        Cluster.Dispose();
        GC.SuppressFinalize(this);
    }

    protected static bool AddFriend(TestGameClient player, string puid, bool markAsNew = false) =>
        player.Call<bool>(done => player.Half<FriendListClient>().AddFriendByPuid(puid, markAsNew, done));

    protected static bool Block(TestGameClient player, string puid) =>
        player.Call<bool>(done => player.Half<FriendListClient>().AddBlockedPlayerByPuid(puid, done));

    protected void Settle() => Cluster.Step(SettleFrames);

    protected void Relog(TestGameClient player)
    {
        player.LogOut();
        player.LogIn();
        Settle();
    }
}
