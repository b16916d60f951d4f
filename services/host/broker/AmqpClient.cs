namespace Tarvel.Infrastructure;

/// <summary>The client of a real broker. It opens one <see cref="AmqpLink"/> after another, and runs their events in its update.</summary>
public sealed class AmqpClient : Component, IBrokerClient
{
    /// <summary>A broker that blocks this server for longer counts as lost. It keeps sending heartbeats, so nothing else would notice.</summary>
    public const int MaxBlockedSeconds = 20;

    private const int MaxEventsPerFrame = 10_000;
    private const int MinReconnectSeconds = 1;
    private static readonly TimeSpan CloseTimeout = TimeSpan.FromSeconds(3);

    private static readonly Logger logger = Logging.GetLogger(typeof(AmqpClient), LogType.Log, LogType.Error);

    private readonly HashSet<AmqpExchangeSubscription> subscriptions = [];
    private AmqpLink? link;
    private bool wantsConnection;
    private bool hasLoggedFailure;
    private double nextAttemptTime;
    private double? blockedSince;

    public event Action? Disconnected;

    public event Action<string>? Returned;

    public BrokerEndpoint Connection { get; set; } = new();

    public bool IsConnected { get; private set; }

    private string Description => $"RabbitMQ at {Connection.Host}:{Connection.AmqpPort}";

    public void Connect() => wantsConnection = true;

    public void Disconnect()
    {
        wantsConnection = false;
        if (IsConnected)
            link!.Close().Wait(CloseTimeout);
        DropLink();
    }

    public void Subscribe(AmqpExchangeSubscription subscription)
    {
        if (IsConnected && subscriptions.Add(subscription))
            link!.Subscribe(subscription);
    }

    public void Unsubscribe(AmqpExchangeSubscription subscription)
    {
        if (subscriptions.Remove(subscription))
            link!.Unsubscribe(subscription);
    }

    public void Publish(BrokerAddress address, ReadOnlySpan<byte> body)
    {
        if (IsConnected)
            link!.Publish(address, body.ToArray());
    }

    protected override void OnUpdate()
    {
        if (link is null && wantsConnection && Clock.RealTime >= nextAttemptTime)
        {
            nextAttemptTime = Clock.RealTime + Math.Max(MinReconnectSeconds, (int)Connection.ReconnectInterval);
            link = new AmqpLink(Connection, Clock);
        }
        for (var left = MaxEventsPerFrame; left > 0 && link is not null && link.Events.TryDequeue(out var linkEvent); left--)
            Handle(linkEvent);
        if (Clock.RealTime - blockedSince > MaxBlockedSeconds)
            Fail($"It has accepted no message for {MaxBlockedSeconds} seconds");
    }

    protected override void OnDestroyed()
    {
        link?.Abort();
        link = null;
        IsConnected = false;
        subscriptions.Clear();
    }

    private void Handle(AmqpLink.Event linkEvent)
    {
        switch (linkEvent)
        {
            case AmqpLink.Opened:
                logger.Log($"Connected to {Description}");
                IsConnected = true;
                hasLoggedFailure = false;
                break;
            case AmqpLink.Blocked(var reason):
                logger.LogError($"{Description} accepts no messages: {reason}");
                blockedSince ??= Clock.RealTime;
                break;
            case AmqpLink.Unblocked:
                logger.Log($"{Description} accepts messages again");
                blockedSince = null;
                break;
            case AmqpLink.Subscribed(var subscription, var consumerTag):
                subscription.ConsumerTag = consumerTag;
                break;
            case AmqpLink.Received(var subscription, var body) when subscriptions.Contains(subscription):
                logger.Raise(subscription.OnReceived, body);
                break;
            case AmqpLink.Returned(var routingKey):
                logger.Raise(Returned, routingKey);
                break;
            case AmqpLink.Cancelled(var subscription) when subscriptions.Contains(subscription):
                Fail($"The queue {subscription.Address.RoutingKey} was deleted");
                break;
            case AmqpLink.Failed(var reason):
                Fail(reason);
                break;
        }
    }

    private void Fail(string reason)
    {
        if (IsConnected)
        {
            logger.LogError($"Lost the connection to {Description}: {reason}");
            wantsConnection = false;
        }
        else if (!hasLoggedFailure)
        {
            logger.LogError($"Cannot connect to {Description}, and will keep trying: {reason}");
            hasLoggedFailure = true;
        }
        DropLink();
    }

    private void DropLink()
    {
        link?.Abort();
        link = null;
        blockedSince = null;
        subscriptions.Clear();
        if (!IsConnected)
            return;
        IsConnected = false;
        logger.Raise(Disconnected);
    }
}
