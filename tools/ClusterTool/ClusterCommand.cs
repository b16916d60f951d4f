/*
 * Starts a local cluster, prints how to reach it, and then watches it until a signal arrives or
 * the backend or broker ends. The signal handlers only set an event; the main thread waits for it
 * and does the shutdown itself. The result is 0 if everything ended in order, and otherwise 1.
 */
using System.Runtime.InteropServices;

/// <summary>Runs a <see cref="LocalCluster"/> of the real game until Ctrl-C.</summary>
internal static class ClusterCommand
{
    public static int Run(int serverCount, int backendPort)
    {
        var folder =
            ProcessShell.FindDataFolder("duskmire-cluster") ?? throw new IOException($"Name a folder with {ProcessShell.DataVariable}.");
        // Disposal runs in reverse order: the cluster goes first, while signals are still caught,
        // and the event outlives the handlers that set it.
        using var stopping = new ManualResetEventSlim();
        using var interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, RequestStop);
        using var terminate = PosixSignalRegistration.Create(PosixSignal.SIGTERM, RequestStop);
        using var hangUp = PosixSignalRegistration.Create(PosixSignal.SIGHUP, RequestStop);
        using var cluster = new LocalCluster(folder, backendPort);
        cluster.Start(serverCount);
        Announce(cluster, folder);

        List<ClusterProcess> running = [cluster.Backend, .. cluster.Servers];
        // Wait returns true as soon as a signal comes, and otherwise lets the loop look at the
        // processes once a second. A game server that ends does not stop the cluster.
        while (!stopping.Wait(TimeSpan.FromSeconds(1)) && cluster.Backend.IsRunning && cluster.Broker.IsRunning)
        {
            // FindAll returns a new list, so removing from the running ones is allowed here, and
            // each end is reported once.
            foreach (var ended in running.FindAll(static process => !process.IsRunning))
            {
                Console.Error.WriteLine($"{ended.Name} has ended with code {ended.WaitForExit()}.");
                running.Remove(ended);
            }
        }

        // Stop covers only the servers and the backend, so a broker that has ended must be added
        // here.
        List<string> failed = cluster.Broker.IsRunning ? [] : ["broker"];
        failed.AddRange(cluster.Stop());
        Console.WriteLine(failed.Count == 0 ? "The cluster has stopped." : $"The cluster has stopped. Failed: {string.Join(", ", failed)}");
        return failed.Count == 0 ? 0 : 1;

        void RequestStop(PosixSignalContext context)
        {
            // Without this the signal's default action would end the program before the cluster is
            // stopped in order.
            context.Cancel = true;
            stopping.Set();
        }
    }

    /// <summary>
    /// Call it after Start, because WaitFor needs processes that have been started. The addresses
    /// come from their output.
    /// </summary>
    private static void Announce(LocalCluster cluster, string folder)
    {
        Console.WriteLine("The cluster is running, on this machine only.");
        Console.WriteLine($"  broker:   port {cluster.Broker.Endpoint.AmqpPort}");
        Console.WriteLine($"  backend:  {cluster.Backend.WaitFor("Clients ask for a server at")}");
        foreach (var server in cluster.Servers)
            Console.WriteLine($"  {server.Name}:  {server.WaitFor("Players:")}, admin pages at {server.WaitFor("Admin:")}");
        Console.WriteLine($"  Data:     {folder}");
        Console.WriteLine($"  Logs:     {cluster.LogFolder}");
        Console.WriteLine($"Join with: ./play {cluster.PlayerFolder}");
        Console.WriteLine($"Each further player needs a data folder of their own: {ProcessShell.DataVariable}=FOLDER ./play ...");
        Console.WriteLine("Ctrl-C saves everything and stops all of it.");
    }
}
