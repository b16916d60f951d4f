namespace Tarvel.Infrastructure;

/// <summary>One queue of a broker client. Use it through a <see cref="BrokerMailbox"/>.</summary>
public sealed class AmqpExchangeSubscription(BrokerAddress address, Action<byte[]> onReceived)
{
    public BrokerAddress Address => address;

    /// <summary>Called on the main thread with each message, whose array it may keep.</summary>
    public Action<byte[]> OnReceived => onReceived;

    /// <summary>Null until the broker has begun to deliver.</summary>
    public string? ConsumerTag { get; set; }
}
