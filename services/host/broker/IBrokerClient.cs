namespace Tarvel.Infrastructure;

/// <summary>
/// A server's connection to its AMQP broker. No method waits for the broker, except <see cref="Disconnect"/>. Call them on the
/// main thread, where all events and handlers run too. Messages keep their order only within one queue.
/// </summary>
public interface IBrokerClient
{
    /// <summary>Raised when the connection is lost. All subscriptions are lost with it, and so are messages on their way.</summary>
    event Action Disconnected;

    /// <summary>Raised with the routing key of a published message that no queue has taken: its receiver is gone.</summary>
    event Action<string> Returned;

    BrokerEndpoint Connection { get; set; }

    bool IsConnected { get; }

    /// <summary>Starts to connect, and tries until it succeeds.</summary>
    void Connect();

    /// <summary>Sends what has been published, and closes the connection.</summary>
    void Disconnect();

    /// <summary>Creates the subscription's exclusive queue and consumes from it. Does nothing without a connection.</summary>
    void Subscribe(AmqpExchangeSubscription subscription);

    /// <summary>Deletes the subscription's queue, once everything that was published before has been sent.</summary>
    void Unsubscribe(AmqpExchangeSubscription subscription);

    /// <summary>Publishes a copy of the bytes. Does nothing without a connection.</summary>
    void Publish(BrokerAddress address, ReadOnlySpan<byte> body);
}
