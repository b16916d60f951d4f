using System.Security.Cryptography;
using Tarvel.Infrastructure;

/// <summary>A player of a <see cref="LoginServer"/> who calls the server all the time, from a thread of its own.</summary>
internal sealed class CallingPlayer : IDisposable
{
    private const double PollSeconds = 0.001;

    private readonly Thread thread;
    private readonly Lock gate = new();
    private double longestWaitSeconds;
    private volatile bool isStopping;

    public CallingPlayer(int number, LoginServer server)
    {
        thread = new Thread(() => Run(number, server)) { IsBackground = true, Name = "Calling player" };
        thread.Start();
    }

    /// <summary>Returns the longest wait for an answer since the last call. One that goes on, or has lost its connection, counts too.</summary>
    public double TakeLongestWaitMs()
    {
        lock (gate)
        {
            var longest = longestWaitSeconds;
            longestWaitSeconds = 0;
            return longest * 1000;
        }
    }

    public void Dispose()
    {
        isStopping = true;
        thread.Join();
    }

    private void Run(int number, LoginServer server)
    {
        using var world = new World(new Clock(runsByItself: true));
        using var current = world.Enter();
        world.StepUntil(static () => ClientSystemConfig.Instance.IsInitialised);
        using var key = RSA.Create(LoginKeys.ReadPublicKey(File.ReadAllText(server.PublicKeyFile)));
        using var peer = new RawLoginPeer(number, LoginCrowd.GetAddress(number), server.Port, key);

        var clock = world.Clock;
        var sentAt = 0.0;
        for (; !isStopping; MainLoop.Sleep(PollSeconds))
        {
            peer.Update(clock.RealTime);
            if (!peer.IsAnswered)
                continue;
            if (!peer.IsWaitingForReply)
            {
                sentAt = clock.RealTime;
                peer.Call(nameof(ActiveMatchPlayerServer.FindExistingMatch));
            }
            lock (gate)
                longestWaitSeconds = Math.Max(longestWaitSeconds, clock.RealTime - sentAt);
        }
    }
}
