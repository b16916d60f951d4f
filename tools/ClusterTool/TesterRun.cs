/*
 * Starts a local cluster and a number of load testers as child processes, and follows the testers
 * through their output, where Count turns certain lines into Matches and Forfeits. Run waits for
 * one match number after another until every tester has reached it, then asks the testers to shut
 * down through their monitors, and stops the cluster last. A tester that is late, or a process
 * that does not stop in order, ends the run with an InvalidDataException.
 */
using System.Diagnostics;

/// <summary>
/// Runs load testers against two real servers until each has forfeited enough casual matches, and stops them by their monitors.
/// </summary>
internal static class TesterRun
{
    private const int ServerCount = 2;
    private const double PollSeconds = 0.2;
    private static readonly TimeSpan MaxTimePerMatch = TimeSpan.FromMinutes(3);

    public static void Run(string folder, int testerCount, int matchCount)
    {
        using var cluster = new LocalCluster(folder, FreePorts.Find(Backend.PortCount))
        {
            StallErrorSeconds = Installation.StallErrorSeconds,
        };
        cluster.Start(ServerCount);
        List<Tester> testers = [];
        try
        {
            for (var number = 1; number <= testerCount; number++)
                testers.Add(new Tester(cluster, Path.Combine(folder, $"tester{number}")));
            var elapsed = Stopwatch.StartNew();
            for (var match = 1; match <= matchCount; match++)
            {
                WaitForMatch(testers, match);
                Console.WriteLine($"{elapsed.Elapsed.TotalSeconds, 4:0} s: every tester has finished match {match}");
            }
            testers.ForEach(static tester => tester.ShutDown());
        }
        finally
        {
            // Reached after a failure too, so that the testers' processes are disposed before the
            // cluster that they play on.
            testers.ForEach(static tester => tester.Process.Dispose());
        }

        if (cluster.Stop() is [_, ..] failed)
            throw new InvalidDataException($"Did not stop in order: {string.Join(", ", failed)}");
        foreach (var tester in testers)
            Console.WriteLine($"{tester.Process.Name}: {tester.Matches} matches, {tester.Forfeits} forfeits, stopped by requestShutdown");
    }

    private static void WaitForMatch(List<Tester> testers, int match)
    {
        // The stopwatch starts anew with each call and is shared by all testers, so the time limit
        // covers the whole round. A tester that is already ahead is passed over.
        var waited = Stopwatch.StartNew();
        while (testers.Find(tester => tester.Matches < match) is { } late)
        {
            if (!late.Process.IsRunning || waited.Elapsed > MaxTimePerMatch)
                throw new InvalidDataException($"{late.Process.Name} did not finish match {match}");
            MainLoop.Sleep(PollSeconds);
        }
    }

    private sealed class Tester
    {
        private readonly string dataFolder;
        private readonly string monitorUrl;

        public Tester(LocalCluster cluster, string dataFolder)
        {
            this.dataFolder = dataFolder;
            var environment = new Dictionary<string, string?>
            {
                [ProcessShell.DataVariable] = dataFolder,
                [ProcessShell.ConfigVariable] = null,
                ["CASUAL_MATCH"] = "true",
                ["MONITOR_PORT"] = "0",
            };
            var program = ChildProcess.FindProgram("LoadTestTool", "LoadTestTool");
            Process = new ClusterProcess(Path.GetFileName(dataFolder), cluster.LogFolder, environment, program, cluster.PlayerFolder);
            // Subscribed before the start, so that no line is written uncounted.
            Process.LineWritten += Count;
            Process.Start();
            // The address is known only from the tester's output, so the constructor must wait for
            // it before ShutDown can connect.
            monitorUrl = Process.WaitFor("Monitor:");
        }

        public ClusterProcess Process { get; }

        public int Matches { get; private set; }

        /// <summary>Can be fewer than <see cref="Matches"/>, because the opponent may forfeit first.</summary>
        public int Forfeits { get; private set; }

        public void ShutDown()
        {
            var word = File.ReadAllText(Path.Combine(dataFolder, "secrets", "monitorWord"));
            using var monitor = new RawRpcPeer(new SocketWebTransport(), monitorUrl);
            monitor.Verify(word, word);
            monitor.Request("requestShutdown");
            // The exit code is checked first. The answer is awaited only after an exit with 0,
            // because it may still be on its way to this process when the tester has gone.
            if (Process.WaitForExit() != 0 || !SpinWait.SpinUntil(() => !monitor.Received.IsEmpty, MaxTimePerMatch))
                throw new InvalidDataException($"{Process.Name} did not answer and stop in order");
        }

        private void Count(string line)
        {
            if (line.Contains("Left active match"))
                Matches++;
            else if (line.Contains("Forfeiting match"))
                Forfeits++;
        }
    }
}
