using System.Collections.Concurrent;
using System.Security.Cryptography;

/// <summary>
/// The fuzz test over real UDP, with logins and with volume. While <see cref="UdpAttackers"/> attack a server, one player
/// calls it in every frame and a newcomer logs in again and again.
/// </summary>
public sealed class UdpFuzzer : IDisposable
{
    private const double FrameSeconds = 1 / 60.0;
    private const double GiveUpSeconds = 60;
    private const int LongLoginCharacters = 4400;

    private readonly LoginKeys keys = new();
    private readonly Clock clock = new(runsByItself: true);
    private readonly World serverWorld = new(new Clock(runsByItself: true));
    private readonly ConcurrentQueue<string> disconnectLines = new();
    private readonly Random random;
    private readonly NetworkServer server;
    private readonly NetworkClient player;
    private readonly NetworkClient newcomer;
    private readonly int port;
    private UdpAttackers? attackers;
    private long logCharacters;
    private int frame;
    private double? newcomerStart;

    public UdpFuzzer(int seed)
    {
        random = new Random(seed);
        server = serverWorld.AddServer(() => [new FuzzTarget(), new Bag(isServer: true)], port: 0, new PasswordLoginHandler());
        serverWorld.Set(new SharedNetworkConfig { IsInitialised = true, disconnectTimeout = 20_000 });
        serverWorld.Get<ServerNetworkConfig>().maxConnections = 100;
        server.Limits.LoginBurstPerAddress = int.MaxValue; // or the attackers would spend their time waiting
        server.ProvidePrivateKey(keys.PrivateKey);
        serverWorld.Log.Written += (_, text, _) => Interlocked.Add(ref logCharacters, text.Length);
        serverWorld.Step(FrameSeconds);
        port = ((UdpTransport)serverWorld.Get<NetworkTransport>().Wire).GetPort(server.SocketId);

        player = AddClient();
        newcomer = AddClient();
        LogIn(player);
        StepUntil(() => player.PlayerNetworkEntity != null);
        RecordWhyThePlayerIsDropped();
    }

    /// <summary>For each call of the player, the frames until its reply came.</summary>
    public List<int> RoundTripFrames { get; } = [];

    /// <summary>For each login of the newcomer, the time from connecting to having a player.</summary>
    public List<double> LoginSeconds { get; } = [];

    /// <summary>The size of all that the server has logged.</summary>
    public long LogCharacters => Interlocked.Read(ref logCharacters);

    public UdpAttackers StartAttack()
    {
        MalformedMessages malformed;
        using (player.World.Enter())
            malformed = new MalformedMessages(new Random(random.Next()), player.PlayerNetworkEntity!);
        var goodLogin = Encrypt(PasswordLoginHandler.Password);
        var longLogin = Encrypt(new string('x', LongLoginCharacters));
        return attackers = new UdpAttackers(port, random.Next(), malformed, goodLogin, longLogin);
    }

    /// <summary>Plays for some time, and throws if the player was dropped or has a wrong copy of its state.</summary>
    public void Run(double seconds)
    {
        var entity = player.PlayerNetworkEntity!;
        var serverBag = server.NetEntities.First(it => it.networkEntity.networkId == entity.networkId).networkEntity.Object.Get<Bag>()!;
        var unanswered = 0;
        for (var end = clock.RealTime + seconds; clock.RealTime < end; Step())
        {
            using (serverWorld.Enter())
                serverBag.Change(random);
            using (player.World.Enter())
            {
                unanswered++;
                entity.Object.Get<FuzzTarget>()!.Ask(frame, OnAnswer);
            }
            if (newcomerStart is null)
            {
                newcomerStart = clock.RealTime;
                LogIn(newcomer);
            }
        }
        StepUntil(() => unanswered == 0 && newcomerStart is null);
        StepUntil(() => entity.Object.Get<Bag>()!.Describe(withSecrets: true) == serverBag.Describe(withSecrets: true));

        void OnAnswer(int frameOfCall)
        {
            unanswered--;
            RoundTripFrames.Add(frame - frameOfCall);
        }
    }

    public void Dispose()
    {
        attackers?.Dispose();
        newcomer.World.Dispose();
        player.World.Dispose();
        serverWorld.Dispose();
    }

    private NetworkClient AddClient()
    {
        var world = new World(new Clock(runsByItself: true));
        var client = world.AddClient(() => [new FuzzTarget(), new Bag(isServer: false)]);
        world.Set(new SharedNetworkConfig { IsInitialised = true, disconnectTimeout = 60_000 });
        client.providePublicKey(keys.PublicKey);
        return client;
    }

    private void RecordWhyThePlayerIsDropped()
    {
        using (player.World.Enter())
            Logging.OverrideLoggingLevel = LogType.Log;
        player.World.Log.Written += (_, text, _) => Record(text);

        // The attackers have addresses of their own.
        serverWorld.Log.Written += (_, text, _) =>
        {
            if (text.Contains("127.0.0.1"))
                Record(text);
        };

        void Record(string text)
        {
            if (text.Contains("connect", StringComparison.OrdinalIgnoreCase) || text.Contains("Dropped") || text.Contains("Exception"))
                disconnectLines.Enqueue($"{clock.RealTime:F1} s: {text}");
        }
    }

    private void LogIn(NetworkClient client)
    {
        using var _ = client.World.Enter();
        client.Connect(
            "127.0.0.1",
            port,
            (_, connection) =>
            {
                if (connection is null)
                    LogIn(client);
                else
                    client.Login(writer => writer.Write(PasswordLoginHandler.Password), _ => { });
            }
        );
    }

    private byte[] Encrypt(string password)
    {
        var writer = new NetworkWriter();
        writer.Write((byte)NetworkInternal.InternalMessageType.Login);
        writer.Write(password);
        using var key = RSA.Create(keys.PublicKey);
        return LoginCrypto.Encrypt(key, writer.AsSpan());
    }

    private void StepUntil(Func<bool> condition)
    {
        for (var end = clock.RealTime + GiveUpSeconds; !condition(); Step())
            if (clock.RealTime > end)
                throw new TimeoutException("An honest client got no answer, or a wrong state");
    }

    private void Step()
    {
        var end = clock.RealTime + FrameSeconds;
        var wasLoggedIn = player.PlayerNetworkEntity != null;
        player.World.Step(FrameSeconds);
        newcomer.World.Step(FrameSeconds);
        serverWorld.Step(FrameSeconds);
        if (wasLoggedIn && !player.IsConnected)
            throw new InvalidOperationException($"The honest player was dropped:\n{string.Join('\n', disconnectLines)}");
        if (newcomer.PlayerNetworkEntity != null)
        {
            LoginSeconds.Add(clock.RealTime - newcomerStart!.Value);
            newcomerStart = null;
            using (newcomer.World.Enter())
                newcomer.Disconnect(DisconnectReason.CLIENT_LOGOUT);
        }
        clock.Sleep(end - clock.RealTime);
        frame++;
    }
}
