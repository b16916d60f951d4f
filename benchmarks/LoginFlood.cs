using System.Security.Cryptography;
using Tarvel.Infrastructure;

/// <summary>Sends valid logins from one loopback address, from a thread of its own. See <see cref="LoginFloodBenchmark"/>.</summary>
internal sealed class LoginFlood : IDisposable
{
    private const string Address = "127.0.0.2";
    private const int MaxLoggingIn = 32;
    private const double RoundSeconds = 0.005;

    private readonly int port;
    private readonly Attack attack;
    private readonly Thread thread;
    private volatile bool isStopping;

    public LoginFlood(int port, Attack attack)
    {
        this.port = port;
        this.attack = attack;
        thread = new Thread(Run) { IsBackground = true, Name = "Login flood" };
        thread.Start();
    }

    public enum Attack
    {
        /// <summary>Every login is a new device, which leaves at once.</summary>
        NewAccounts,

        /// <summary>A few devices log in and out.</summary>
        InAndOut,

        /// <summary>Every login is a new device, which stays.</summary>
        Hoard,
    }

    public int Answers { get; private set; }

    public void Dispose()
    {
        isStopping = true;
        thread.Join();
    }

    private void Run()
    {
        using var world = new World(new Clock(runsByItself: true));
        using var current = world.Enter();
        world.StepUntil(static () => ClientSystemConfig.Instance.IsInitialised);
        var keyFile = Directory.GetFiles(TestKeys.Folder, "publicKey*", SearchOption.AllDirectories)[0];
        using var key = RSA.Create(LoginKeys.ReadPublicKey(File.ReadAllText(keyFile)));

        List<RawLoginPeer> loggingIn = [];
        List<RawLoginPeer> staying = [];
        for (var started = 0; !isStopping; MainLoop.Sleep(RoundSeconds))
        {
            for (; loggingIn.Count < MaxLoggingIn; started++)
                loggingIn.Add(new RawLoginPeer(attack == Attack.InAndOut ? started % (2 * MaxLoggingIn) : started, Address, port, key));
            loggingIn.ForEach(device => device.Update(world.Clock.RealTime));
            foreach (var device in loggingIn.FindAll(static device => device.IsAnswered))
            {
                Answers++;
                loggingIn.Remove(device);
                if (attack == Attack.Hoard)
                    staying.Add(device);
                else
                    device.Dispose();
            }
        }
        foreach (var device in loggingIn.Concat(staying))
            device.Dispose();
    }
}
