namespace Tarvel.Infrastructure;

/// <summary>Where a listener receives: a direct exchange, and a routing key that is also the name of the listener's queue.</summary>
public readonly record struct BrokerAddress(string Exchange, string RoutingKey)
{
    /// <summary>Publishes a message through this server's broker client.</summary>
    public void Publish(NetworkWriter message) => NetworkServices.Instance.LocalRabbitMQCluster!.Publish(this, message.AsSpan());

    /// <summary>Publishes an empty message. A <see cref="BrokerMailbox"/> ignores it, and it is returned if there is none.</summary>
    public void Probe() => NetworkServices.Instance.LocalRabbitMQCluster!.Publish(this, []);
}
