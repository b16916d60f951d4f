namespace Tarvel.Infrastructure;

/// <summary>The secrets that the program makes at its first run and hands to the host. A null secret verifies nobody.</summary>
public sealed class HostSecrets
{
    /// <summary>The environment name and key of the monitor server.</summary>
    public string? MonitorWord { get; set; }

    /// <summary>Used when <see cref="NetworkServiceConfig.networkEnvironmentKey"/> is empty.</summary>
    public string? EnvironmentKey { get; set; }
}
