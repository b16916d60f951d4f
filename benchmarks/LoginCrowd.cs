using System.Diagnostics;
using System.Security.Cryptography;
using Tarvel.Infrastructure;

/// <summary>
/// A process of players for a <see cref="LoginServer"/>. Each has a socket, sends a real login, and then only answers pings
/// until <see cref="BeginSearches"/>.
/// </summary>
internal static class LoginCrowd
{
    private const string Variable = "BENCH_LOGIN_CROWD";
    private const string SearchesSent = "searches sent";
    private const int MaxLoggingIn = 200;
    private const int AddressesPerBlock = 250;
    private const double BusyRoundSeconds = 0.01;
    private const double IdleRoundSeconds = 1;

    public static string DeviceId(int player) => $"{player:D8}-0000-4000-8000-000000000000";

    public static string DeviceKey(int player) => $"{player:D8}-1111-4111-8111-111111111111";

    public static ChildProcess Start(int port, string publicKeyFile, int firstPlayer, int count) =>
        new(
            new ProcessStartInfo("dotnet", [typeof(LoginCrowd).Assembly.Location, "login"]) { RedirectStandardInput = true },
            new() { [Variable] = $"{port};{firstPlayer};{count};{publicKeyFile}" }
        );

    /// <summary>Makes every player of a crowd ask for a ranked search, and waits until all requests have been sent.</summary>
    public static void BeginSearches(ChildProcess crowd)
    {
        crowd.CloseInput();
        crowd.WaitFor(SearchesSent);
    }

    /// <summary>Returns false unless this process was started by <see cref="Start"/>. Otherwise it runs until the server has gone.</summary>
    public static bool RunIfAsked()
    {
        if (Environment.GetEnvironmentVariable(Variable)?.Split(';', 4) is not [var port, var first, var count, var publicKeyFile])
            return false;

        using var world = new World(new Clock(runsByItself: true));
        using var current = world.Enter();
        world.StepUntil(static () => ClientSystemConfig.Instance.IsInitialised);
        using var key = RSA.Create(LoginKeys.ReadPublicKey(File.ReadAllText(publicKeyFile)));
        var players = Enumerable
            .Range(int.Parse(first), int.Parse(count))
            .Select(number => new RawLoginPeer(number, GetAddress(number), int.Parse(port), key));
        Run(new Queue<RawLoginPeer>(players), world.Clock);
        return true;
    }

    private static string GetAddress(int player) => $"127.2.{player / AddressesPerBlock}.{1 + player % AddressesPerBlock}";

    private static void Run(Queue<RawLoginPeer> waiting, Clock clock)
    {
        List<RawLoginPeer> loggingIn = [];
        List<RawLoginPeer> idle = [];
        var nextIdleRound = 0.0;
        var searchSignal = Task.Run(Console.In.ReadToEnd);
        var hasSearched = false;
        while (waiting.Count + loggingIn.Count > 0 || idle.Exists(static player => player.IsConnected))
        {
            while (loggingIn.Count < MaxLoggingIn && waiting.TryDequeue(out var next))
                loggingIn.Add(next);
            loggingIn.ForEach(player => player.Update(clock.RealTime));
            idle.AddRange(loggingIn.Where(static player => player.IsAnswered));
            loggingIn.RemoveAll(static player => player.IsAnswered);
            if (searchSignal.IsCompleted && !hasSearched && loggingIn.Count == 0)
            {
                hasSearched = true;
                idle.ForEach(player => player.BeginRankedSearch(clock.RealTime));
                Console.WriteLine(SearchesSent);
            }
            if (clock.RealTime >= nextIdleRound)
            {
                idle.ForEach(player => player.Update(clock.RealTime));
                nextIdleRound = clock.RealTime + IdleRoundSeconds;
            }
            MainLoop.Sleep(BusyRoundSeconds);
        }
        idle.ForEach(static player => player.Dispose());
    }
}
