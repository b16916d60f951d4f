using System.Globalization;
using Tarvel.Infrastructure;

/// <summary>
/// The names of the exchanges and routing keys between game servers. A key is also the name of an exclusive queue, so no two
/// may be equal. In every name the sender comes first.
/// </summary>
public sealed class RabbitMQNameConfig
{
    public static RabbitMQNameConfig Instance =>
        World.Current.Resources.Get<RabbitMQNameConfig>() ?? throw new FileNotFoundException("RabbitMQNameConfig.json is missing");

    public string MatchExchangeNameTemplate { get; init; } = "";

    public string RemoteActiveMatchTableRoutingKeyTemplate { get; init; } = "";

    /// <summary>Must end in a separator, or the prefix of host 1 would match the keys of host 12.</summary>
    public string RemoteActiveMatchTableRoutingKeyPrefixTemplate { get; init; } = "";

    public string ActiveMatchTableRoutingKeyTemplate { get; init; } = "";

    public string CrossServerNetworkEntityIncomingRoutingKeyTemplate { get; init; } = "";

    public string CrossServerNetworkEntityProxyIncomingRoutingKeyTemplate { get; init; } = "";

    public string GetMatchExchangeName(string? fromLocation, string? toLocation) =>
        Format(MatchExchangeNameTemplate, fromLocation, toLocation);

    /// <summary>Returns the exchanges on which a location receives, in the order of the endpoints.</summary>
    public IEnumerable<string> GetIncomingMatchExchangeNames(RabbitMQConfig config, string? toLocation) =>
        config.ClusterEndpoints.Select(endpoint => GetMatchExchangeName(endpoint.Name, toLocation));

    public string GetRemoteActiveMatchTableRoutingKey(long hostId, long homeId) =>
        Format(RemoteActiveMatchTableRoutingKeyTemplate, hostId, homeId);

    public string GetRemoteActiveMatchTableRoutingKeyPrefixFrom(long hostId) =>
        Format(RemoteActiveMatchTableRoutingKeyPrefixTemplate, hostId);

    public string GetActiveMatchTableRoutingKey(string? homeLocation, long hostId) =>
        Format(ActiveMatchTableRoutingKeyTemplate, homeLocation, hostId);

    public string GetCrossServerNetworkEntityIncomingRoutingKey(long hostId, long homeId, string userId) =>
        Format(CrossServerNetworkEntityIncomingRoutingKeyTemplate, hostId, homeId, userId);

    public string GetCrossServerNetworkEntityProxyIncomingRoutingKey(long homeId, long hostId, string userId) =>
        Format(CrossServerNetworkEntityProxyIncomingRoutingKeyTemplate, homeId, hostId, userId);

    private static string Format(string template, params ReadOnlySpan<object?> values) =>
        string.Format(CultureInfo.InvariantCulture, template, values);
}
