using System.Security.Cryptography;

public sealed class LoginLimitTests : IDisposable
{
    private readonly TestNetwork network = new(() => [], () => [], new PasswordLoginHandler());

    [Fact]
    public void AConnectionThatDoesNotLogInIsDropped()
    {
        var idle = network.Connect();
        var player = network.Connect();
        LogIn(player, PasswordLoginHandler.Password);
        network.Step(frames: 29, seconds: 1);
        idle.Client.IsConnected.ShouldBeTrue();
        network.Step(frames: 3, seconds: 1);
        idle.Client.IsConnected.ShouldBeFalse();
        player.Client.IsConnected.ShouldBeTrue();
    }

    [Fact]
    public void AConnectionHasOnlyAFewAttempts()
    {
        var client = network.Connect();
        for (var i = 0; i < network.Server.Limits.MaxLoginAttempts; i++)
            LogIn(client, "wrong");
        client.Client.IsConnected.ShouldBeTrue();
        LogIn(client, PasswordLoginHandler.Password);
        client.Client.IsConnected.ShouldBeFalse();
    }

    [Fact]
    public void ALoginThatFindsTheQueueFullIsRefused()
    {
        network.Server.Limits.MaxWaitingLogins = 0;
        var client = network.Connect();
        LogIn(client, PasswordLoginHandler.Password);
        client.Client.IsConnected.ShouldBeFalse();
    }

    [Fact]
    public void ClosedConnectionsAreSkippedAndOtherAddressesGoFirst()
    {
        var keys = new LoginKeys(keySize: 1024);
        using var key = RSA.Create(keys.PublicKey);
        var login = LoginCrypto.Encrypt(key, [1]);
        var decryption = new DecryptionThread(keys.PrivateKey, maxWorkers: 1);
        string[] addresses = ["flooder", "flooder", "flooder", "flooder", "newcomer"];
        var connections = addresses
            .Select((address, id) => new NetworkConnection(network.Server, network.Server, id, address, 0, 1))
            .ToArray();

        // The worker logs after each login. It is held there while the others queue.
        using var isWorking = new ManualResetEventSlim();
        using var mayGoOn = new ManualResetEventSlim();
        using var _ = network.World.Enter();
        Logging.OverrideLoggingLevel = LogType.Log;
        network.World.Log.Written += (_, text, _) =>
        {
            if (!text.Contains("Average decryption time"))
                return;
            isWorking.Set();
            mayGoOn.Wait();
        };
        decryption.QueueDecryption(connections[0], login);
        isWorking.Wait(TestContext.Current.CancellationToken);
        foreach (var connection in connections[1..])
            decryption.QueueDecryption(connection, login);
        decryption.Cancel(connections[2]);
        mayGoOn.Set();
        network.Step();

        var order = new List<int>();
        while (decryption.TakeCompleted() is { } task)
            order.Add(task.connection.ConnectionId);
        order.ShouldBe([0, 1, 4, 3]);
    }

    [Fact]
    public void LoginsOfDisconnectedClientsAreNotDecrypted()
    {
        var keys = new LoginKeys(keySize: 1024);
        using var key = RSA.Create(keys.PublicKey);
        var login = LoginCrypto.Encrypt(key, [1]);
        network.Server.ProvidePrivateKey(keys.PrivateKey);
        var senders = Environment.ProcessorCount + 1;
        for (var i = 0; i < senders; i++)
            network.Connect();

        // Each worker is held after its first login, until all senders have left.
        var decrypted = 0;
        using var mayGoOn = new ManualResetEventSlim();
        using var _ = network.World.Enter();
        Logging.OverrideLoggingLevel = LogType.Log;
        network.World.Log.Written += (_, text, _) =>
        {
            if (!text.Contains("Average decryption time"))
                return;
            Interlocked.Increment(ref decrypted);
            mayGoOn.Wait();
        };
        foreach (var connection in network.Server.AllConnections)
            network.Server.HandleDataEvent(connection.ConnectionId, RawUdpPeer.LoginChannel, login, login.Length);
        network.Server.DisconnectAll();
        mayGoOn.Set();
        network.Step();

        decrypted.ShouldBeLessThan(senders);
    }

    [Fact]
    public void AnAddressThatKeepsLoggingInDelaysOnlyItself()
    {
        var throttle = new LoginThrottle(new PeerLimits { LoginBurstPerAddress = 2 });
        string[] addresses = ["2001:db8::1", "2001:db8::2", "2001:db8::3", "2001:db8::4", "192.0.2.1", "127.0.0.1", "127.0.0.1"];
        var connections = addresses
            .Select((address, id) => new NetworkConnection(network.Server, network.Server, id, address, 0, 1))
            .ToArray();
        foreach (var connection in connections)
            throttle.Add(new DecryptionTask(connection, [], 0));

        TakeAfter(seconds: 0).ShouldBe([0, 4, 5, 6], ignoreOrder: true);
        TakeAfter(seconds: 0).ShouldBe([1]);
        TakeAfter(seconds: 0.5).ShouldBeEmpty();
        connections[2].IsConnected = false;
        TakeAfter(seconds: 0.6).ShouldBe([3]);
        TakeAfter(seconds: 3).ShouldBeEmpty();
        throttle.AddressCount.ShouldBe(0);

        List<int> TakeAfter(double seconds)
        {
            network.Step(seconds: seconds);
            using var _ = network.World.Enter();
            var due = new Queue<DecryptionTask>();
            throttle.TakeDue(due);
            return [.. due.Select(static task => task.connection.ConnectionId)];
        }
    }

    [Fact]
    public void BadPaddingLooksLikeBadContent()
    {
        using var key = RSA.Create(1024);
        var envelope = LoginCrypto.Encrypt(key, [1, 2, 3, 4, 5, 6, 7, 8]);
        envelope[50] ^= 1;
        LoginCrypto.Decrypt(key, envelope)[..8].ShouldNotBe([1, 2, 3, 4, 5, 6, 7, 8]);
    }

    public void Dispose() => network.Dispose();

    private void LogIn(TestClient client, string password)
    {
        client.Login(writer => writer.Write(password), _ => { });
        network.Step(4);
    }
}
