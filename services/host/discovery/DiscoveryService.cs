using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using Newtonsoft.Json.Linq;
using Semver;
using static Tarvel.Infrastructure.NetworkServiceConfig;

namespace Tarvel.Infrastructure;

/// <summary>Registers this server with the discovery service, sends its heartbeats, and keeps the table of running instances.</summary>
public sealed class DiscoveryService : Component
{
    /// <summary>In milliseconds.</summary>
    public const int HEARTBEAT_INTERVAL = 5000;

    private const int StaleAfterMs = 2 * HEARTBEAT_INTERVAL;
    private const double RegistrationRetrySeconds = 5;
    private const uint RegisterTimeoutSeconds = 30;
    private const uint HeartbeatTimeoutSeconds = 5;

    /// <summary>What an instance's score loses for each missed heartbeat and each failed connection.</summary>
    private const int Penalty = 100;

    private static readonly Logger logger = Logging.GetLogger(typeof(DiscoveryService));

    private readonly Dictionary<long, uint> appFailureCount = [];
    private Dictionary<NetworkServiceType, Dictionary<string, List<AppInstance>>>? serviceStatus;
    private Dictionary<long, AppInstance> serviceStatusByInstanceId = [];
    private AppInstance self = null!;
    private Func<JObject> extraInfoCallback = null!;
    private DiscoveryServiceMode serviceMode;
    private JsonRpcConnection? connection;

    /// <summary>When this server last sent a heartbeat, in <see cref="Clock.RealTime"/>.</summary>
    private double lastHeartbeat = double.NegativeInfinity;

    /// <summary>In <see cref="Clock.RealTime"/>. Null until a registration was answered.</summary>
    private double? nextRegistration;
    private long instanceId;
    private bool registrationInProgress;
    private bool hasQuit;

    /// <summary>Raised after every status table that arrives.</summary>
    public event Action? OnServiceStatusUpdated;

    public enum DiscoveryServiceMode
    {
        NORMAL,
        MOCK,
    }

    /// <summary>Sets what this server registers. Call it before the component starts.</summary>
    /// <param name="extraInfoCallback">Asked for every registration and heartbeat.</param>
    public void Prepare(
        NetworkServiceType appType,
        AppMultiMode appMultiMode,
        string? appVersion,
        string? listenAddress,
        int listenPort,
        Func<JObject> extraInfoCallback
    )
    {
        var bootTime = DateTimeExt.UnixTimeMS();
        self = new AppInstance(
            listenAddress,
            listenPort,
            instanceId: 0,
            appType,
            appMultiMode,
            appVersion,
            bootTime,
            lastHeartbeat: 0,
            extraInfo: null
        );
        this.extraInfoCallback = extraInfoCallback;
    }

    /// <summary>This server's heartbeats cannot be sent. Always false in mode MOCK.</summary>
    public bool IsCutOff => connection is { IsConnected: false };

    public bool isReady() => serviceStatus is not null || serviceMode == DiscoveryServiceMode.MOCK;

    /// <summary>Returns 0 until this server has registered.</summary>
    public long GetOurInstanceId() => instanceId;

    /// <summary>Returns whether the id is this server's, or is in the last status table.</summary>
    public bool IsInstanceAvailable(long instanceId) => instanceId == this.instanceId || serviceStatusByInstanceId.ContainsKey(instanceId);

    public bool TryGetInstance(long instanceId, [NotNullWhen(true)] out AppInstance? instance) =>
        serviceStatusByInstanceId.TryGetValue(instanceId, out instance);

    public void RecordConnectionFailure(AppInstance instance) =>
        appFailureCount[instance.instanceId] = appFailureCount.GetValueOrDefault(instance.instanceId) + 1;

    public void RecordConnectionSuccess(AppInstance instance) => appFailureCount[instance.instanceId] = 0;

    /// <summary>Chooses an instance to connect to. Prefers those with fresh heartbeats and few failed connections. Never throws.</summary>
    /// <param name="desiredVersion">A range of semantic versions.</param>
    /// <returns>Null if there is none, or if no heartbeat was sent in the last 10 seconds.</returns>
    public AppInstance? Query(NetworkServiceType serviceType, string? desiredVersion)
    {
        try
        {
            if (serviceMode == DiscoveryServiceMode.MOCK)
                throw new InvalidOperationException("Cannot query DiscoveryService when in MOCK mode");
            if (lastHeartbeat < Clock.RealTime - StaleAfterMs / 1000.0 || serviceStatus?.GetValueOrDefault(serviceType) is not { } versions)
                return null;

            var range = SemVersionRange.ParseNpm(desiredVersion!);
            var candidates = versions.Where(pair => range.Contains(SemVersion.Parse(pair.Key))).SelectMany(pair => pair.Value).ToList();
            var now = DateTimeExt.UnixTimeMS();
            return candidates.MaxBy(candidate => Score(candidate, now) + World.Random.Next(candidates.Count));
        }
        catch (Exception exception)
        {
            logger.LogException(exception);
            return null;
        }
    }

    public void RegisterAdminWebPages(WebSocketServer server)
    {
        server.AddJsonWebHandler("/discovery/status", GetServiceStatusJson);
        server.AddJsonWebHandler("/discovery/failureCounts", () => JObject.FromObject(appFailureCount));
    }

    /// <summary>Returns the instances by type and version.</summary>
    public JObject GetServiceStatusJson()
    {
        var status = new JObject();
        foreach (var type in Enum.GetValues<NetworkServiceType>())
        {
            var versions = new JObject();
            foreach (var (version, instances) in serviceStatus?.GetValueOrDefault(type) ?? [])
                versions[version] = new JArray(instances.Select(static instance => instance.ToJson()));
            status[type.ToString()] = versions;
        }
        return status;
    }

    /// <summary>Deregisters this server.</summary>
    public void Quit()
    {
        hasQuit = true;
        if (connection is not { IsConnected: true })
            return;
        logger.Log("Discovery service de-register...");
        connection.SendNotification("deregister", version: 1, new JObject { ["instanceId"] = instanceId });
    }

    /// <summary>Replaces the advertised port, for a server that was told to take a free one.</summary>
    internal void SetListenPort(int port) => self = self with { port = port };

    protected override void OnStarted()
    {
        logger.Log("Attempting to register with discovery service...");
        if (!NetworkServiceConfig.Instance.TryGetService(NetworkServiceType.DISCOVERY, out var entry))
            return;
        if (entry.connectionMode == NetworkServiceConnectionMode.DISCOVERY)
            throw new InvalidOperationException("Discovery service cannot itself have a connection mode of DISCOVERY");
        if (entry.connectionMode != NetworkServiceConnectionMode.FIXED)
        {
            serviceMode = DiscoveryServiceMode.MOCK;
            return;
        }
        connection = JsonRpcNetwork.Instance.CreateConnection(entry, specifiedInstance: null);
        connection.OnConnected += SendRegisterOrHeartbeat;
    }

    protected override void OnUpdate()
    {
        if (connection is not { IsConnected: true })
            return;
        var now = Clock.RealTime;
        if (serviceStatus is not null && lastHeartbeat < now - HEARTBEAT_INTERVAL / 1000.0)
        {
            SendRegisterOrHeartbeat();
            lastHeartbeat = now;
        }
        else if (serviceStatus is null && now >= nextRegistration)
        {
            SendRegisterOrHeartbeat();
        }
    }

    private long Score(AppInstance instance, long now)
    {
        var age = now - instance.lastHeartbeat;
        var missedHeartbeats = age <= StaleAfterMs ? 0 : age / HEARTBEAT_INTERVAL;
        return -Penalty * (missedHeartbeats + appFailureCount.GetValueOrDefault(instance.instanceId));
    }

    private void SendRegisterOrHeartbeat()
    {
        if (hasQuit || (serviceStatus is null && registrationInProgress))
            return;
        var parameters = (self with { extraInfo = extraInfoCallback() }).ToRegistration();
        if (serviceStatus is null)
        {
            registrationInProgress = true;
            connection!.SendRequest("register", version: 1, parameters, RegisterTimeoutSeconds, OnRegistered);
        }
        else
        {
            parameters.AddFirst(new JProperty("instanceId", instanceId));
            connection!.SendRequest("heartbeat", version: 1, parameters, HeartbeatTimeoutSeconds, OnHeartbeatAnswered);
        }
    }

    private void OnRegistered(RpcError? error, JToken? result)
    {
        registrationInProgress = false;
        nextRegistration = Clock.RealTime + RegistrationRetrySeconds;
        if (error is not null)
        {
            if (!error.IsShuttingDown)
                logger.LogError($"DiscoveryService: Error registering. Code: {error.code} Message: {error.message}");
            return;
        }
        instanceId = (long)result!["instanceId"]!;
        ReadStatusTable(result);
        logger.Log($"Registered with discovery service, got instanceId: {instanceId}");
    }

    private void OnHeartbeatAnswered(RpcError? error, JToken? result)
    {
        if (error is null)
            ReadStatusTable(result!);
        else if (!error.IsShuttingDown)
            logger.LogError($"DiscoveryService: Error sending heartbeat. Code: {error.code} Message: {error.message}");
    }

    private void ReadStatusTable(JToken result)
    {
        // Built aside, so that a table that cannot be read leaves the last one in use.
        Dictionary<NetworkServiceType, Dictionary<string, List<AppInstance>>> byType = [];
        Dictionary<long, AppInstance> byId = [];
        foreach (var (id, status) in (JObject)result["serviceStatus"]!)
        {
            var instance = AppInstance.FromStatus(long.Parse(id, CultureInfo.InvariantCulture), (JObject)status!);
            byType.GetOrCreate(instance.appType).GetOrCreate(instance.appVersion ?? "").Add(instance);
            byId[instance.instanceId] = instance;
        }
        serviceStatus = byType;
        serviceStatusByInstanceId = byId;
        appFailureCount.RemoveAll((id, _) => !byId.ContainsKey(id));
        logger.Raise(OnServiceStatusUpdated);
    }
}
