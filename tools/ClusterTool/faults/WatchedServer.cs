using System.Collections.Concurrent;
using System.Diagnostics;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

/// <summary>Collects what one <see cref="FaultServer"/> reports, through all its restarts.</summary>
internal sealed class WatchedServer
{
    /// <summary>
    /// A payment is saved within a second. A killed server may take this much with it, which leaves room for a busy machine.
    /// </summary>
    private static readonly TimeSpan MaxUnsavedTime = TimeSpan.FromSeconds(10);

    private readonly List<(string Puid, string LobbyId, long Timestamp)> payments = [];

    public WatchedServer(ClusterProcess process)
    {
        Process = process;
        process.LineWritten += Read;
    }

    public ClusterProcess Process { get; }

    public ServerStatus Status { get; private set; } = ServerStatus.None;

    /// <summary>The cluster's lobbies that have players, as last reported. Set it to null to wait for a newer report.</summary>
    public JArray? Lobbies { get; set; }

    /// <summary>The payments just before each kill. A profile need not hold them.</summary>
    public List<(string Puid, string LobbyId)> ExcusedPayments { get; } = [];

    /// <summary>Damaged profiles and unhandled exceptions.</summary>
    public ConcurrentQueue<string> Errors { get; } = new();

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
        {
            var recent = payments.FindAll(static payment => Stopwatch.GetElapsedTime(payment.Timestamp) < MaxUnsavedTime);
            payments.RemoveAll(recent.Contains);
            ExcusedPayments.AddRange(recent.Select(static payment => (payment.Puid, payment.LobbyId)));
        }
    }

    private void Read(string line)
    {
        if (line.StartsWith(FaultServer.Status))
        {
            Status = JsonConvert.DeserializeObject<ServerStatus>(line[FaultServer.Status.Length..])!;
        }
        else if (line.StartsWith(FaultServer.Lobbies))
        {
            Lobbies = JArray.Parse(line[FaultServer.Lobbies.Length..]);
        }
        else if (line.StartsWith(FaultServer.Paid))
        {
            var words = line[FaultServer.Paid.Length..].Split(' ');
            lock (payments)
                payments.Add((words[0], words[1], Stopwatch.GetTimestamp()));
        }
        else if (line.StartsWith(FaultServer.Damaged) || FaultRun.IsProgrammingError(line))
        {
            Errors.Enqueue($"{Process.Name}: {line}");
        }
    }
}
