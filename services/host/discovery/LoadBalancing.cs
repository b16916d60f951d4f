using Newtonsoft.Json.Linq;

namespace Tarvel.Infrastructure;

/// <summary>Issues access keys to the load balancer. Each key admits one login, for ten minutes.</summary>
public sealed class LoadBalancing : MonoSingleton<LoadBalancing>
{
    public const long EXPIRY_TIME_MS = 600000;

    /// <summary>Anyone can ask the load balancer for keys. Beyond this number the oldest expire early; a real client uses its key at once.</summary>
    public const int MaxKeys = 100_000;

    private readonly Dictionary<string, AccessKeyData> accessKeys = [];
    private readonly Queue<(double ExpiryTime, string Key)> expiryList = new();

    public void RegisterRemoteCallbacks(JsonRpcServer jsonRpcServer) =>
        jsonRpcServer.RegisterRequestHandler("getAccessKey", currentVersion: 2, IssueAccessKey);

    /// <summary>Uses a key up. Returns null if it is unknown, used or expired.</summary>
    public AccessKeyData? ConsumeAccessKeyIfAllowed(string? accessKey)
    {
        ExpireKeysOlderThan(Clock.RealTime);
        return accessKey is not null && accessKeys.Remove(accessKey, out var data) ? data : null;
    }

    /// <param name="expiryTime">In <see cref="Clock.RealTime"/>.</param>
    public void ExpireKeysOlderThan(double expiryTime)
    {
        while (expiryList.TryPeek(out var oldest) && oldest.ExpiryTime < expiryTime)
            accessKeys.Remove(expiryList.Dequeue().Key);
    }

    private void IssueAccessKey(string sessionId, JContainer? parameters, int version, JsonRpcServer.ReplyHandler reply)
    {
        var client = version >= 2 && parameters is not null ? parameters : new JObject();
        var key = Guid.NewGuid().ToString();
        accessKeys[key] = new AccessKeyData(
            client.GetValueOrDefault<double?>("longitude"),
            client.GetValueOrDefault<double?>("latitude"),
            client.GetValueOrDefault<string>("geoIpIsoCountryCode"),
            client.GetValueOrDefault<bool>("forceAccessWithoutRabbitMq")
        );
        var now = Clock.RealTime;
        expiryList.Enqueue((now + EXPIRY_TIME_MS / 1000.0, key));
        if (expiryList.Count > MaxKeys)
            accessKeys.Remove(expiryList.Dequeue().Key);
        reply(error: null, key);
        ExpireKeysOlderThan(now);
    }
}
