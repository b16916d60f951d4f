using System.Security.Cryptography;
using Tarvel.Infrastructure;

/// <summary>A process of players for <see cref="LoginBenchmark"/>. Each has a socket, sends a real login, and then only answers pings.</summary>
internal static class LoginCrowd
{
    private const string Variable = "BENCH_LOGIN_CROWD";
    private const int MaxLoggingIn = 200;
    private const int AddressesPerBlock = 250;
    private const double BusyRoundSeconds = 0.01;
    private const double IdleRoundSeconds = 1;

    public static string DeviceId(int player) => $"{player:D8}-0000-4000-8000-000000000000";

    public static string DeviceKey(int player) => $"{player:D8}-1111-4111-8111-111111111111";

    public static ChildProcess Start(int port, string publicKeyFile, int firstPlayer, int count) =>
        new(typeof(LoginCrowd).Assembly.Location, new() { [Variable] = $"{port};{firstPlayer};{count};{publicKeyFile}" }, "login");

    /// <summary>Returns false unless this process was started by <see cref="Start"/>. Otherwise it runs until the server has gone.</summary>
    public static bool RunIfAsked()
    {
        if (Environment.GetEnvironmentVariable(Variable)?.Split(';', 4) is not [var port, var first, var count, var publicKeyFile])
            return false;

        using var world = new World(new Clock(runsByItself: true));
        using var current = world.Enter();
        world.StepUntil(static () => ClientSystemConfig.Instance.IsInitialised);
        using var key = RSA.Create(LoginKeys.ReadPublicKey(File.ReadAllText(publicKeyFile)));
        var players = Enumerable.Range(int.Parse(first), int.Parse(count)).Select(number => new Player(number, int.Parse(port), key));
        Run(new Queue<Player>(players), world.Clock);
        return true;
    }

    private static void Run(Queue<Player> waiting, Clock clock)
    {
        List<Player> loggingIn = [];
        List<Player> idle = [];
        var nextIdleRound = 0.0;
        while (waiting.Count + loggingIn.Count > 0 || idle.Exists(static player => player.IsConnected))
        {
            while (loggingIn.Count < MaxLoggingIn && waiting.TryDequeue(out var next))
                loggingIn.Add(next);
            loggingIn.ForEach(player => player.Update(clock.RealTime));
            idle.AddRange(loggingIn.Where(static player => player.IsAnswered));
            loggingIn.RemoveAll(static player => player.IsAnswered);
            if (clock.RealTime >= nextIdleRound)
            {
                idle.ForEach(player => player.Update(clock.RealTime));
                nextIdleRound = clock.RealTime + IdleRoundSeconds;
            }
            MainLoop.Sleep(BusyRoundSeconds);
        }
        idle.ForEach(static player => player.Dispose());
    }

    private sealed class Player : IDisposable
    {
        private readonly RawUdpPeer peer;
        private byte[]? login;
        private double? lastUpdate;

        public Player(int number, int port, RSA publicKey)
        {
            var writer = new NetworkWriter();
            writer.Write((byte)NetworkInternal.InternalMessageType.Login);
            TestGameClient.CreateLoginMessage(DeviceId(number), DeviceKey(number)).Write(writer, new ThirdPartyAuthData());
            login = LoginCrypto.Encrypt(publicKey, writer.AsSpan());
            peer = new RawUdpPeer($"127.2.{number / AddressesPerBlock}.{1 + number % AddressesPerBlock}", port);
            peer.Received += _ => IsAnswered = true;
        }

        public bool IsAnswered { get; private set; }

        public bool IsConnected => peer.IsConnected;

        public void Dispose() => peer.Dispose();

        public void Update(double now)
        {
            if (lastUpdate is null)
                peer.Connect();
            if (login is not null && peer.IsConnected)
            {
                peer.Send(login, RawUdpPeer.LoginChannel);
                login = null;
            }
            peer.Update(now - lastUpdate ?? 0);
            lastUpdate = now;
        }
    }
}
