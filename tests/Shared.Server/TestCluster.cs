using System.Diagnostics;
using System.Runtime.CompilerServices;

/// <summary>
/// Game servers, a backend and clients, each a <see cref="TestProcess"/> with its own world and data folder. They talk
/// over links in memory and share one manual clock, so nothing moves until <see cref="Step"/>.
/// <code>
/// using var cluster = new TestCluster();
/// cluster.StartBackend();                 // leave this out, and every service is a mock
/// var server = cluster.StartServer();
/// var found = server.Call&lt;bool&gt;(done => server.Services.SomeService!.Look(id, done));
/// cluster.Errors.ShouldBeEmpty();
/// </code>
/// </summary>
public sealed class TestCluster : IDisposable
{
    public const double FrameSeconds = 1 / 60.0;

    private const double MaxWaitSeconds = 120;
    private static readonly TimeSpan MaxRealWait = TimeSpan.FromSeconds(60);

    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("duskmire-");
    private readonly List<TestProcess> processes = [];
    private int worldCount;

    /// <summary>Makes the WebSockets real, with TLS, on free ports. <see cref="StepUntil"/> then leaves the clock standing.</summary>
    public bool UsesSockets { get; init; }

    /// <summary>The game's link between clients and servers.</summary>
    public MemoryTransport Wire { get; } = new();

    /// <summary>The WebSockets between servers and backend. It can lose messages and cut links.</summary>
    public MemoryWebTransport Web { get; } = new();

    /// <summary>The date in every world. A process that starts later joins at this time.</summary>
    public DateTimeOffset UtcNow { get; private set; } = new Clock().UtcNow;

    public TestBackend? Backend => processes.OfType<TestBackend>().FirstOrDefault();

    public IEnumerable<TestServer> Servers => processes.OfType<TestServer>();

    /// <summary>What any world has logged as an error or an exception.</summary>
    public List<string> Errors { get; } = [];

    /// <summary>Everything that any world has logged.</summary>
    public List<string> LogLines { get; } = [];

    /// <summary>Starts the backend. Servers that are started afterwards use it for every service that it has.</summary>
    /// <param name="clock">Null takes a manual clock, like every other process.</param>
    public TestBackend StartBackend(Clock? clock = null) => Start(new TestBackend(this, NextFolder()) { Clock = clock });

    /// <summary>Starts a game server as the program does, and steps until its ports are open and its services connected.</summary>
    /// <param name="configure">Runs in the server's world before every start. Change the configurations' Instance here.</param>
    /// <param name="waitsForServices">False returns as soon as the ports are open.</param>
    public TestServer StartServer(Action<World>? configure = null, bool waitsForServices = true)
    {
        var port = TestNetwork.Port + Servers.Count();
        return Start(new TestServer(this, NextFolder(), port, waitsForServices) { Configure = configure });
    }

    /// <summary>
    /// Starts a client that is configured for <paramref name="server"/>, and steps until its root exists. It does not log in.
    /// </summary>
    public TestGameClient StartClient(TestServer server, Action<World>? configure = null) =>
        Start(new TestGameClient(this, NextFolder(), server.GamePort) { Configure = configure });

    /// <summary>
    /// Starts a client that reaches a server in another process over UDP. The cluster must have <see cref="UsesSockets"/>.
    /// </summary>
    public TestGameClient StartRemoteClient(int udpPort, Action<World>? configure = null)
    {
        Action<World> useUdp = static world => world.Get<NetworkTransport>().Wire = new UdpTransport();
        return Start(new TestGameClient(this, NextFolder(), udpPort) { Configure = useUdp + configure });
    }

    /// <summary>Starts a client on a new device and logs it in.</summary>
    /// <param name="name">A display name to take, or null to stay without one.</param>
    public TestGameClient StartPlayer(TestServer server, string? name = null, Action<World>? configure = null)
    {
        var player = StartClient(server, configure).LogIn();
        if (name is not null && player.TakeName(name) is { Success: false } refusal)
            throw new InvalidOperationException($"The name {name} was refused: {refusal.ValidationResult}");
        return player;
    }

    public void Step(int frames = 1, double seconds = FrameSeconds)
    {
        for (var frame = 0; frame < frames; frame++)
        {
            UtcNow += TimeSpan.FromSeconds(seconds);
            Wire.Step(seconds);
            Web.Step(seconds);
            foreach (var process in processes.ToArray())
                process.Step(seconds);
        }
    }

    /// <summary>Lets time pass, in frames short enough for heartbeats and pings to get through.</summary>
    public void Advance(double seconds)
    {
        const double LongFrameSeconds = 0.1;
        Step((int)Math.Ceiling(seconds / LongFrameSeconds), LongFrameSeconds);
    }

    /// <summary>Moves the date in every world without running frames, so that nothing times out. Then lets the daily events fire.</summary>
    public void SkipTime(TimeSpan time)
    {
        UtcNow += time;
        foreach (var process in processes.Where(static process => process.IsRunning))
            process.World.Clock.UtcNow += time;
        Advance(seconds: 1.5);
    }

    /// <summary>Steps until a condition holds. Gives up after two minutes of the cluster's time, or one real minute with sockets.</summary>
    public void StepUntil(Func<bool> condition, [CallerArgumentExpression(nameof(condition))] string text = "")
    {
        var start = UtcNow;
        var waited = Stopwatch.StartNew();
        while (!condition())
        {
            if ((UtcNow - start).TotalSeconds > MaxWaitSeconds || (UsesSockets && waited.Elapsed > MaxRealWait))
                throw new TimeoutException($"Never held: {text}. Errors:\n{string.Join("\n", Errors)}");

            // A clock that ran ahead of real sockets would time requests out on a busy machine.
            Step(seconds: UsesSockets ? 0 : FrameSeconds);
            if (UsesSockets)
                MainLoop.Sleep(0.001);
        }
    }

    public void Dispose()
    {
        foreach (var process in Enumerable.Reverse(processes))
            process.Kill();
        folder.Delete(recursive: true);
    }

    /// <summary>Gives each world its own seed, or two servers would draw the same ids.</summary>
    internal int NextSeed() => ++worldCount;

    internal void Record(LogType type, string text)
    {
        lock (LogLines)
        {
            LogLines.Add(text);
            if (type is LogType.Error or LogType.Assert or LogType.Exception)
                Errors.Add(text);
        }
    }

    private string NextFolder() => folder.CreateSubdirectory($"process{processes.Count}").FullName;

    private T Start<T>(T process)
        where T : TestProcess
    {
        processes.Add(process);
        process.Start();
        return process;
    }
}
