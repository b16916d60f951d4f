using System.Diagnostics.CodeAnalysis;
using Newtonsoft.Json.Linq;

namespace Tarvel.Infrastructure;

/// <summary>Which backend services a game server uses, and how it reaches each of them.</summary>
public sealed class NetworkServiceConfig : JsonConfigSingleton<NetworkServiceConfig, JObject>
{
    public const string configFilename = "networkServiceConfig.json";
    public const int currentVersion = 1;
    public const int expectedRevision = 9;

    public int version = currentVersion;
    public int revision = expectedRevision;
    public List<NetworkService> networkServices = [];
    public string? networkEnvironmentName;

    /// <summary>The deployment's shared secret. Never log it. If it is empty, <see cref="HostSecrets.EnvironmentKey"/> is used.</summary>
    public string? networkEnvironmentKey;

    /// <summary>The file, beside this one, of the authority that signs the services' certificates. Empty trusts the system's.</summary>
    public string? certificateAuthorityName;

    /// <summary>The type of a service, and of an application in discovery. The numbers are sent and stored.</summary>
    public enum NetworkServiceType
    {
        DISCOVERY = 0,
        AUTH = 1,
        LOCK = 2,
        PROFILE = 3,
        DUSKMIRE_SERVER = 5,
        DUSKMIRE_TCG_SERVER = 6,
        LOADBALANCER = 7,
        DISPLAYNAME = 8,
        PRESENCE = 9,
        CLIENTERROR = 10,
        ACCOUNT_MANAGEMENT = 12,
        LEADERBOARD = 13,
        MATCHMAKING = 16,
        PUSH_NOTIFICATIONS_SENDER = 19,
        CONFIGURATION_MANAGEMENT = 20,
        TAG_REGISTRY = 50,
    }

    public enum NetworkServiceConnectionMode
    {
        /// <summary>Connects to <see cref="NetworkService.fixedEndpointUrl"/>.</summary>
        FIXED,

        /// <summary>Connects to an instance that the discovery service names.</summary>
        DISCOVERY,

        /// <summary>Runs the service in this process.</summary>
        MOCK,
    }

    protected override string ConfigFileName => Path.Combine(ServerSystemConfig.changeInProductionSubPath, configFilename);

    /// <summary>Finds the first entry of a type.</summary>
    public bool TryGetService(NetworkServiceType serviceType, [NotNullWhen(true)] out NetworkService? service)
    {
        service = networkServices.Find(entry => entry.serviceType == serviceType);
        return service is not null;
    }

    protected override void DeserialiseJsonConfig(JObject json)
    {
        json.Required<int>(nameof(version));
        revision = json.Optional<int>(nameof(revision));
        networkServices = json.Required<List<NetworkService>>(nameof(networkServices));
        networkEnvironmentName = json.Text(nameof(networkEnvironmentName));
        networkEnvironmentKey = json.Text(nameof(networkEnvironmentKey));
        certificateAuthorityName = json.Text(nameof(certificateAuthorityName));
    }

    public sealed class NetworkService
    {
        /// <summary>A label for people.</summary>
        public string? serviceName;

        public NetworkServiceType serviceType;

        /// <summary>The range of versions that discovery may choose from.</summary>
        public string? networkServiceVersion;

        public NetworkServiceConnectionMode connectionMode;
        public string? fixedEndpointUrl;

        public override string ToString() => $"{serviceType} ({connectionMode})";
    }
}
