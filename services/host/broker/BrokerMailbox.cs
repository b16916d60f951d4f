namespace Tarvel.Infrastructure;

/// <summary>
/// Receives the messages for one address, from its creation until <see cref="Close"/> or the loss of the broker. A message that
/// makes its reader throw is logged and dropped, so a reader must read all of it before it acts.
/// </summary>
public sealed class BrokerMailbox
{
    private static readonly Logger logger = Logging.GetLogger(typeof(BrokerMailbox));

    private readonly IBrokerClient client = NetworkServices.Instance.LocalRabbitMQCluster!;
    private readonly AmqpExchangeSubscription subscription;
    private readonly MessageReader read;
    private bool isClosed;

    public BrokerMailbox(BrokerAddress address, MessageReader read)
    {
        this.read = read;
        subscription = new AmqpExchangeSubscription(address, Receive);
        client.Subscribe(subscription);
    }

    /// <param name="type">The first byte of the message.</param>
    /// <param name="reader">Positioned after that byte.</param>
    public delegate void MessageReader(byte type, NetworkReader reader);

    /// <summary>Whether <see cref="WhenReady"/> has reported true.</summary>
    public bool IsReady { get; private set; }

    /// <summary>Returns whether one more line about a bad message may be logged. All mailboxes of a server share the limit.</summary>
    public static bool TryTakeLogLine() => World.Current.Get<LogLimit>().Lines.TryTake();

    /// <summary>Returns the exception with which a reader refuses a first byte.</summary>
    public static InvalidOperationException InvalidType(byte type) => new($"Received invalid AMQP type: {type}");

    /// <summary>Reports once whether messages reach this mailbox: at once if that is known, and false if it is closed first.</summary>
    public void WhenReady(Action<bool> onComplete)
    {
        if (IsReady)
            onComplete(!isClosed);
        else
            subscription.WaitForSubscription(Report, cancel: () => isClosed);

        void Report(bool isReady)
        {
            IsReady |= isReady;
            onComplete(isReady);
        }
    }

    /// <summary>Deletes the queue. Senders then get their messages returned.</summary>
    public void Close()
    {
        if (isClosed)
            return;
        isClosed = true;
        client.Unsubscribe(subscription);
    }

    private void Receive(byte[] body)
    {
        var isProbe = body.Length == 0;
        if (isClosed || isProbe)
            return;
        try
        {
            var reader = new NetworkReader(body, body.Length);
            read(reader.ReadByte(), reader);
        }
        catch (Exception exception)
        {
            if (TryTakeLogLine())
                logger.LogError($"Dropped a message of {body.Length} bytes on {subscription.Address.RoutingKey}: {exception}");
        }
    }

    private sealed class LogLimit
    {
        public RateLimiter Lines { get; } = new(burst: 30, refillSeconds: 10);
    }
}
