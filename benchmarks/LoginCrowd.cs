using System.Diagnostics;
using System.Security.Cryptography;
using Tarvel.Infrastructure;

/// <summary>
/// A process of players for a <see cref="LoginServer"/>. Each has a socket, sends a real login, and then only answers pings
/// until <see cref="BeginSearches"/> or <see cref="LeaveAndReturn"/>.
/// </summary>
internal static class LoginCrowd
{
    private const string Variable = "BENCH_LOGIN_CROWD";
    private const string Search = "search";
    private const string Return = "return";
    private const string SearchesSent = "searches sent";
    private const int AddressesPerBlock = 250;
    private const double BusyRoundSeconds = 0.01;
    private const double IdleRoundSeconds = 1;

    public static string DeviceId(int player) => $"{player:D8}-0000-4000-8000-000000000000";

    public static string DeviceKey(int player) => $"{player:D8}-1111-4111-8111-111111111111";

    /// <param name="maxLoggingIn">How many players wait for the answer to their login at the same time.</param>
    public static ChildProcess Start(int port, string publicKeyFile, int firstPlayer, int count, int maxLoggingIn) =>
        new(
            new ProcessStartInfo("dotnet", [typeof(LoginCrowd).Assembly.Location, "login"]) { RedirectStandardInput = true },
            new() { [Variable] = $"{port};{firstPlayer};{count};{maxLoggingIn};{publicKeyFile}" }
        );

    /// <summary>Makes every player of a crowd ask for a ranked search, and waits until all requests have been sent.</summary>
    public static void BeginSearches(ChildProcess crowd)
    {
        crowd.WriteLine(Search);
        crowd.WaitFor(SearchesSent);
    }

    /// <summary>Makes every player of a crowd disconnect and log in again at once. It returns before they do so.</summary>
    public static void LeaveAndReturn(ChildProcess crowd) => crowd.WriteLine(Return);

    /// <summary>Returns false unless this process was started by <see cref="Start"/>. Otherwise it runs until the server has gone.</summary>
    public static bool RunIfAsked()
    {
        if (
            Environment.GetEnvironmentVariable(Variable)?.Split(';', 5)
            is not [var port, var first, var count, var maxLoggingIn, var publicKeyFile]
        )
            return false;

        using var world = new World(new Clock(runsByItself: true));
        using var current = world.Enter();
        world.StepUntil(static () => ClientSystemConfig.Instance.IsInitialised);
        using var key = RSA.Create(LoginKeys.ReadPublicKey(File.ReadAllText(publicKeyFile)));
        Run(CreatePlayers, int.Parse(maxLoggingIn), world.Clock);
        return true;

        Queue<RawLoginPeer> CreatePlayers() =>
            new(
                Enumerable
                    .Range(int.Parse(first), int.Parse(count))
                    .Select(number => new RawLoginPeer(number, GetAddress(number), int.Parse(port), key))
            );
    }

    /// <summary>Returns a loopback address of the player's own, because a server limits the logins of each address.</summary>
    public static string GetAddress(int player) => $"127.2.{player / AddressesPerBlock}.{1 + player % AddressesPerBlock}";

    private static void Run(Func<Queue<RawLoginPeer>> createPlayers, int maxLoggingIn, Clock clock)
    {
        var waiting = createPlayers();
        List<RawLoginPeer> loggingIn = [];
        List<RawLoginPeer> idle = [];
        var nextIdleRound = 0.0;
        var command = Task.Run(Console.In.ReadLine);
        while (waiting.Count + loggingIn.Count > 0 || idle.Exists(static player => player.IsConnected))
        {
            while (loggingIn.Count < maxLoggingIn && waiting.TryDequeue(out var next))
                loggingIn.Add(next);
            loggingIn.ForEach(player => player.Update(clock.RealTime));
            idle.AddRange(loggingIn.Where(static player => player.IsAnswered));
            loggingIn.RemoveAll(static player => player.IsAnswered);
            if (loggingIn.Count == 0 && command is { IsCompleted: true, Result: { } received })
            {
                command = Task.Run(Console.In.ReadLine);
                if (received == Search)
                {
                    idle.ForEach(player => player.BeginRankedSearch(clock.RealTime));
                    Console.WriteLine(SearchesSent);
                }
                else if (received == Return)
                {
                    waiting = createPlayers();
                    idle.ForEach(static player => player.Dispose());
                    idle.Clear();
                }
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
