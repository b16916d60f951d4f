using System.Text.RegularExpressions;

/// <summary>Collects the keys that cross a cluster's service links, so that a test can search the logs for them.</summary>
public sealed partial class SecretWatch
{
    private readonly HashSet<string> secrets = [TestKeys.Environment.key!, TestKeys.MonitorWord];

    public int Count => secrets.Count;

    /// <summary>Members named like a key, and the bare access key that "getAccessKey" returns.</summary>
    [GeneratedRegex("\"(?:\\w*Key|result)\":\\s*\"([^\"]{16,})\"")]
    private static partial Regex Secret { get; }

    /// <summary>Makes a world log everything. Pass it where a process is configured.</summary>
    public static void LogEverything(World world)
    {
        using var current = world.Enter();
        Logging.OverrideLoggingLevel = LogType.Log;
    }

    /// <summary>Always returns true, so it can serve as a <see cref="MemoryWebTransport.Filter"/>.</summary>
    public bool Collect(MemoryWebTransport.Message message)
    {
        secrets.UnionWith(Secret.Matches(message.Text).Select(static match => match.Groups[1].Value));
        return true;
    }

    public void Add(string secret) => secrets.Add(secret);

    public List<string> FindLeaks(IEnumerable<string> logLines) => [.. logLines.Where(line => secrets.Any(line.Contains))];
}
