namespace Tarvel.Infrastructure;

/// <summary>Creates the AMQP client of a world's host. Tests replace <see cref="Create"/>.</summary>
public sealed class BrokerClientFactory
{
    /// <summary>Adds the client, a component, to the host's object.</summary>
    public Func<SceneObject, IBrokerClient> Create { get; set; } = static host => host.Add<AmqpClient>();
}
