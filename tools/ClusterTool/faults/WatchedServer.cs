using System.Collections.Concurrent;
using System.Diagnostics;
using Newtonsoft.Json;

/// <summary>Collects what one <see cref="FaultServer"/> reports, through all its restarts.</summary>
internal sealed class WatchedServer
{
    /// <summary>A payment is saved within a second. A killed server may take this much with it, which leaves room for a busy machine.</summary>
    private static readonly TimeSpan MaxUnsavedTime = TimeSpan.FromSeconds(10);

    private readonly List<(string Puid, string LobbyId, long Timestamp)> payments = [];

    public WatchedServer(ClusterProcess process)
    {
        Process = process;
        process.LineWritten += Read;
    }

    public ClusterProcess Process { get; }

    public ServerStatus Status { get; private set; } = ServerStatus.None;

    /// <summary>Damaged profiles and unhandled exceptions.</summary>
    public ConcurrentQueue<string> Faults { get; } = new();

    /// <summary>Returns the matches that a player's profile must hold, because this server has paid them.</summary>
    public List<string> GetPaidMatches(string puid)
    {
        lock (payments)
            return [.. payments.Where(payment => payment.Puid == puid).Select(static payment => payment.LobbyId)];
    }

    public void Kill()
    {
        Process.Kill();
        Status = ServerStatus.None;
        lock (payments)
            payments.RemoveAll(static payment => Stopwatch.GetElapsedTime(payment.Timestamp) < MaxUnsavedTime);
    }

    private void Read(string line)
    {
        if (line.StartsWith(FaultServer.Status))
        {
            Status = JsonConvert.DeserializeObject<ServerStatus>(line[FaultServer.Status.Length..])!;
        }
        else if (line.StartsWith(FaultServer.Paid))
        {
            var words = line[FaultServer.Paid.Length..].Split(' ');
            lock (payments)
                payments.Add((words[0], words[1], Stopwatch.GetTimestamp()));
        }
        else if (line.StartsWith(FaultServer.Damaged) || FaultRun.IsProgrammingError(line))
        {
            Faults.Enqueue($"{Process.Name}: {line}");
        }
    }
}
