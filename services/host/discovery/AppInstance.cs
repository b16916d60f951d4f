using Newtonsoft.Json.Linq;
using static Tarvel.Infrastructure.NetworkServiceConfig;

namespace Tarvel.Infrastructure;

/// <summary>How many instances of an application may run.</summary>
public enum AppMultiMode
{
    SINGLETON,
    MULTI_FIXED,
    MULTI_SCALED,
}

/// <summary>A running application, as the discovery service knows it. Times are Unix milliseconds.</summary>
public sealed record AppInstance(
    string? address,
    int port,
    long instanceId,
    NetworkServiceType appType,
    AppMultiMode appMultiMode,
    string? appVersion,
    long bootTime,
    long lastHeartbeat,
    JObject? extraInfo
)
{
    /// <summary>The URL of the instance's JSON-RPC server.</summary>
    [Newtonsoft.Json.JsonIgnore]
    public string Url => $"wss://{address}:{port}";

    /// <summary>Reads an entry of the status table, or the parameters of a registration.</summary>
    public static AppInstance FromStatus(long instanceId, JObject status) =>
        new(
            status.GetValueOrDefault<string>("appAddress"),
            status.GetValueOrDefault<int>("appPort"),
            instanceId,
            (NetworkServiceType)status.GetValueOrDefault<int>("appType"),
            (AppMultiMode)status.GetValueOrDefault<int>("appMultiMode"),
            status.GetValueOrDefault<string>("appVersion"),
            status.GetValueOrDefault<long>("appBootTime"),
            status.GetValueOrDefault<long>("lastHeartbeat"),
            status.GetValueOrDefault<JObject>("extraInfo")
        );

    /// <summary>Returns the parameters with which the instance registers.</summary>
    public JObject ToRegistration() =>
        new()
        {
            ["appType"] = (int)appType,
            ["appMultiMode"] = (int)appMultiMode,
            ["appVersion"] = appVersion,
            ["appAddress"] = address,
            ["appPort"] = port,
            ["appBootTime"] = bootTime,
            ["extraInfo"] = extraInfo,
        };

    /// <summary>Returns the instance as the admin pages show it.</summary>
    public JObject ToJson() => JObject.FromObject(this);
}
