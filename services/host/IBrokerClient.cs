namespace Tarvel.Infrastructure;

/// <summary>What the host needs of an AMQP client. It creates one with <see cref="BrokerClientFactory"/>.</summary>
public interface IBrokerClient
{
    /// <summary>Raised on the main thread when the link to the broker is lost.</summary>
    event Action Disconnected;

    BrokerEndpoint Connection { get; set; }

    bool IsConnected { get; }

    void Connect();

    void Disconnect();
}
