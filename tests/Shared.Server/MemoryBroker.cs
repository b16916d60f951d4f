/// <summary>
/// A broker in memory for the servers of a <see cref="TestCluster"/>. Like a real one, it keeps the order of messages only within
/// a queue: of the queues that have messages in a frame, it delivers the newest first.
/// </summary>
public sealed class MemoryBroker
{
    private readonly List<MessageQueue> queues = [];

    /// <summary>Setting it to false disconnects all servers, and keeps them out.</summary>
    public bool IsRunning { get; set; } = true;

    /// <summary>The messages of a queue wait while this returns true for its name.</summary>
    public Func<string, bool> IsDelayed { get; set; } = static _ => false;

    /// <summary>Everything that servers have published, except probes.</summary>
    public List<(BrokerAddress Address, byte[] Body)> Published { get; } = [];

    public IEnumerable<BrokerAddress> Queues => queues.Select(static queue => queue.Subscription.Address);

    /// <summary>Call this in a server's configuration.</summary>
    public void Install(World world) => Install(world, "east");

    /// <summary>Puts the server into the location "east" or "west". The one broker serves both.</summary>
    public void Install(World world, string location)
    {
        world.Get<ProcessEnvironment>().Read = name => name == "SERVER_LOCATION" ? location : null;
        BrokerEndpoint[] endpoints = [new() { Name = "east" }, new() { Name = "west" }];
        ServerSystemConfig.Instance.rabbitMqConfig = new() { UseRabbitMq = true, ClusterEndpoints = endpoints };
        world.Get<BrokerClientFactory>().Create = host => host.Add(new Client(this));
    }

    /// <summary>Puts a message into a queue. Returns false if there is no such queue.</summary>
    public bool Publish(BrokerAddress address, byte[] body)
    {
        var queue = queues.Find(queue => queue.Subscription.Address == address);
        queue?.Messages.Enqueue(body);
        return queue is not null;
    }

    private sealed record MessageQueue(Client Owner, AmqpExchangeSubscription Subscription)
    {
        public Queue<byte[]> Messages { get; } = new();
    }

    private sealed class Client(MemoryBroker broker) : Component, IBrokerClient
    {
        private readonly Queue<string> returnedKeys = new();
        private bool wantsConnection;

        public event Action? Disconnected;

        public event Action<string>? Returned;

        public BrokerEndpoint Connection { get; set; } = new();

        public bool IsConnected { get; private set; }

        public void Connect()
        {
            wantsConnection = true;
            IsConnected = broker.IsRunning;
        }

        public void Disconnect()
        {
            wantsConnection = false;
            DropConnection();
            Disconnected?.Invoke();
        }

        public void Subscribe(AmqpExchangeSubscription subscription)
        {
            if (!IsConnected)
                return;
            if (broker.Queues.Any(address => address.RoutingKey == subscription.Address.RoutingKey))
                throw new InvalidOperationException($"The queue {subscription.Address.RoutingKey} exists already");
            broker.queues.Add(new MessageQueue(this, subscription));
            subscription.ConsumerTag = subscription.Address.RoutingKey;
        }

        public void Unsubscribe(AmqpExchangeSubscription subscription) =>
            broker.queues.RemoveAll(queue => queue.Subscription == subscription);

        public void Publish(BrokerAddress address, ReadOnlySpan<byte> body)
        {
            if (!IsConnected)
                return;
            if (!body.IsEmpty)
                broker.Published.Add((address, body.ToArray()));
            if (!broker.Publish(address, body.ToArray()))
                returnedKeys.Enqueue(address.RoutingKey);
        }

        protected override void OnUpdate()
        {
            if (IsConnected && !broker.IsRunning)
                Disconnect();
            IsConnected = wantsConnection && broker.IsRunning;

            while (returnedKeys.TryDequeue(out var key))
                Returned?.Invoke(key);
            foreach (var queue in broker.queues.Where(queue => ReferenceEquals(queue.Owner, this)).Reverse().ToArray())
            {
                while (!broker.IsDelayed(queue.Subscription.Address.RoutingKey) && queue.Messages.TryDequeue(out var body))
                    queue.Subscription.OnReceived(body);
            }
        }

        protected override void OnDisabled() => DropConnection();

        private void DropConnection()
        {
            IsConnected = false;
            returnedKeys.Clear();
            broker.queues.RemoveAll(queue => ReferenceEquals(queue.Owner, this));
        }
    }
}
