namespace Tarvel.Infrastructure;

/// <summary>How to reach one AMQP broker cluster.</summary>
public sealed class BrokerEndpoint
{
    /// <summary>The start of the server locations that use this cluster.</summary>
    public string? Name { get; set; }

    public string? Host { get; set; }

    public int AmqpPort { get; set; }

    public int WebPort { get; set; }

    public string? VirtualHost { get; set; }

    public string? Username { get; set; }

    public string? Password { get; set; }

    /// <summary>In seconds.</summary>
    public short ReconnectInterval { get; set; }

    /// <summary>In seconds.</summary>
    public ushort RequestedHeartBeat { get; set; }
}
