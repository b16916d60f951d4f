/// <summary>Many players who have each other as friends, with the real client halves, all in one client world.</summary>
public sealed class FriendCrowd : IDisposable
{
    private const int PlayersPerFrame = 50;

    private readonly TestServer[] servers;
    private readonly TestGameClient clientProcess;
    private readonly NetworkClient[] clients;
    private readonly int friendsEach;

    /// <summary>Creates the players, lets them make friends, and logs them out again.</summary>
    /// <param name="usesBackend">True spreads the players over two servers. False puts them on one, with the mocks.</param>
    public FriendCrowd(int players, int friendsEach, bool usesBackend)
    {
        this.friendsEach = friendsEach;
        if (usesBackend)
            Cluster.StartBackend();
        servers = usesBackend ? [Cluster.StartServer(), Cluster.StartServer()] : [Cluster.StartServer()];
        clientProcess = Cluster.StartClient(servers[0]);
        clients = clientProcess.Get(() =>
            Enumerable.Range(0, players).Select(static _ => NetworkClientFactory.Instance.CreateNetworkClient()!).ToArray()
        );

        Connect();
        ForEachPlayer(TakeName);
        for (var distance = 1; distance <= friendsEach; distance++)
            ForEachPlayer((player, done) => AddFriend(player, (player + distance) % players, done));
        LogOut();
    }

    public TestCluster Cluster { get; } = new();

    /// <summary>The subscriptions that the servers and the backend hold.</summary>
    public int SubscriptionCount =>
        servers.Sum(static server => server.Get(static () => PresenceNotifier.Instance.FollowedCount))
        + (Cluster.Backend?.Backend.Get<PresenceBackend>().FollowedCount ?? 0);

    /// <summary>Logs everybody in, and steps until each client shows all its friends online.</summary>
    public void LogIn()
    {
        Connect();
        Cluster.StepUntil(() =>
            Enumerable
                .Range(0, clients.Length)
                .All(player => Half<FriendListClient>(player).AllFriends.Count(static friend => friend.VisibleAsOnline) == friendsEach)
        );
    }

    /// <summary>Logs everybody out, and steps until all sessions have ended.</summary>
    public void LogOut()
    {
        ForEachPlayer(
            (player, done) =>
            {
                clients[player].Disconnect(DisconnectReason.CLIENT_LOGOUT);
                done();
            }
        );
        Cluster.StepUntil(() => servers.All(static server => server.Get(static () => SessionTable.Instance.TotalSessions) == 0));
        Cluster.Advance(seconds: 1);
    }

    public void Dispose() => Cluster.Dispose();

    private T Half<T>(int player)
        where T : class => clients[player].PlayerNetworkEntity!.Object.Get<T>()!;

    private void Connect()
    {
        ForEachPlayer(SendLogin);
        Cluster.StepUntil(() => Array.TrueForAll(clients, static client => client.PlayerNetworkEntity != null));
    }

    private void SendLogin(int player, Action done)
    {
        var client = clients[player];
        var message = TestGameClient.CreateLoginMessage(new Guid(player + 1, 0, 0, new byte[8]).ToString(), deviceKey: $"key{player}");
        client.Connect(
            "127.0.0.1",
            servers[player % servers.Length].GamePort,
            (_, _) => client.Login(writer => message.Write(writer, new ThirdPartyAuthData()), _ => done())
        );
    }

    private void TakeName(int player, Action done) =>
        Half<OnlineUserClient>(player).SetDisplayName("Player", DisplayNameExternalSource.NONE, allowOverwrite: true, _ => done());

    private void AddFriend(int player, int friend, Action done) =>
        Half<FriendListClient>(player).AddFriendByPuid(Half<OnlineUserClient>(friend).Puid!, markAsNewItem: false, _ => done());

    /// <summary>Starts an operation for a few players in each frame, and steps until all have called back.</summary>
    private void ForEachPlayer(Action<int, Action> operation)
    {
        var finished = 0;
        foreach (var group in Enumerable.Range(0, clients.Length).Chunk(PlayersPerFrame))
        {
            clientProcess.Do(() => Array.ForEach(group, player => operation(player, () => finished++)));
            Cluster.Step();
        }
        Cluster.StepUntil(() => finished == clients.Length);

        // The log would otherwise be most of the memory in use.
        Cluster.LogLines.Clear();
    }
}
