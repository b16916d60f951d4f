using Newtonsoft.Json;

namespace Tarvel.Infrastructure;

/// <summary>The AMQP brokers through which game servers reach each other.</summary>
public sealed class RabbitMQConfig
{
    public bool UseRabbitMq { get; set; }

    [JsonProperty(NullValueHandling = NullValueHandling.Ignore)]
    public BrokerEndpoint[] ClusterEndpoints { get; set; } = [];

    /// <summary>Returns the first endpoint whose name starts the location, or null. Without a location it is the first endpoint.</summary>
    public BrokerEndpoint? GetEndpointForServerLocation(string? serverLocation) =>
        ClusterEndpoints.FirstOrDefault(endpoint => serverLocation?.StartsWith(endpoint.Name ?? "", StringComparison.Ordinal) ?? true);
}
