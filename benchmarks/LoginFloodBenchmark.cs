using System.Diagnostics;

/// <summary>
/// The real server program, on a real disk, while one address sends valid logins as fast as it can. A player calls the
/// server all the time, and a newcomer logs in after each attack.
/// </summary>
internal static class LoginFloodBenchmark
{
    private const double AttackSeconds = 8;
    private const double PollSeconds = 0.001;

    public static void Run()
    {
        var worstMs = Enum.GetValues<LoginFlood.Attack>().Max(Measure);
        Figures.Print("round_trip_p99_ms", Math.Round(worstMs));
    }

    /// <summary>Returns the 99th percentile of the player's round trips, in milliseconds.</summary>
    private static double Measure(LoginFlood.Attack attack)
    {
        using var installation = new Installation();
        installation.AddConfigFolder(TestKeys.Folder);
        using var server = installation.Start();
        server.WaitFor("Ctrl-C");
        using var cluster = new TestCluster { UsesSockets = true };
        var player = cluster.StartRemoteClient(installation.GamePort).LogIn();
        var newcomer = cluster.StartRemoteClient(installation.GamePort);

        using var flood = new LoginFlood(installation.GamePort, attack);
        List<double> roundTrips = [];
        for (var attacked = Stopwatch.StartNew(); attacked.Elapsed.TotalSeconds < AttackSeconds; )
            roundTrips.Add(MeasureMs(cluster, done => player.Do(() => player.User.FindExistingMatch(_ => done()))));
        var slowMs = Figures.Percentile(roundTrips, 99);

        LoginResultCode? result = null;
        var loginMs = MeasureMs(cluster, done => newcomer.Do(() => newcomer.Client.Login(null, code => Finish(code, done))));
        Console.WriteLine(
            $"  {attack}: {flood.Answers} logins answered, {server.Output.Length / 1024} KB of log; "
                + $"round trip {Figures.Median(roundTrips):F0} ms, 99 % {slowMs:F0} ms, worst {roundTrips.Max():F0} ms; "
                + $"newcomer {result} in {loginMs:F0} ms"
        );
        return slowMs;

        void Finish(LoginResultCode code, Action done)
        {
            result = code;
            done();
        }
    }

    private static double MeasureMs(TestCluster cluster, Action<Action> start)
    {
        var begin = Stopwatch.GetTimestamp();
        var isDone = false;
        start(() => isDone = true);
        cluster.StepUntil(() =>
        {
            MainLoop.Sleep(PollSeconds);
            return isDone;
        });
        return Stopwatch.GetElapsedTime(begin).TotalMilliseconds;
    }
}
