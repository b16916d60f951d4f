using Tarvel.Infrastructure;

/// <summary>The four addresses between the host of a match and a player's home server. Both sides compute them alike.</summary>
public sealed record RelayRoute(long HostId, string? HostLocation, long HomeId, string? HomeLocation)
{
    /// <summary>How often each end of a player's relay checks that the other end still exists.</summary>
    public const float ProbeSeconds = 5;

    /// <summary>The name of this server's broker cluster.</summary>
    public static string? OwnLocation => NetworkServices.Instance.LocalRabbitMQCluster!.Connection.Name;

    /// <summary>Where the host's <see cref="ActiveMatchTable"/> receives requests.</summary>
    public BrokerAddress HostTable => new(ExchangeToHost, Names.GetActiveMatchTableRoutingKey(HomeLocation, HostId));

    /// <summary>Where the home server's <see cref="RemoteActiveMatchTable"/> receives replies and notifications.</summary>
    public BrokerAddress RemoteTable => new(ExchangeToHome, Names.GetRemoteActiveMatchTableRoutingKey(HostId, HomeId));

    private static RabbitMQNameConfig Names => RabbitMQNameConfig.Instance;

    private string ExchangeToHost => Names.GetMatchExchangeName(HomeLocation, HostLocation);

    private string ExchangeToHome => Names.GetMatchExchangeName(HostLocation, HomeLocation);

    /// <summary>Returns where a player's <see cref="CrossServerNetworkEntity"/> receives, on the home server.</summary>
    public BrokerAddress GetEntityAddress(string userId) =>
        new(ExchangeToHome, Names.GetCrossServerNetworkEntityIncomingRoutingKey(HostId, HomeId, userId));

    /// <summary>Returns where a player's <see cref="CrossServerNetworkEntityProxy"/> receives, on the host.</summary>
    public BrokerAddress GetProxyAddress(string userId) =>
        new(ExchangeToHost, Names.GetCrossServerNetworkEntityProxyIncomingRoutingKey(HomeId, HostId, userId));
}
