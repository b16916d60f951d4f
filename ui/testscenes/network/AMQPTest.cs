using Tarvel.Infrastructure;

/// <summary>
/// Sends a numbered message through the broker every second, from one connection to another, and logs how long each took.
/// </summary>
public sealed class AMQPTest(IBrokerClient client1, IBrokerClient client2) : Component
{
    private const int FrameRate = 10000;

    private static readonly BrokerAddress Address = new("MatchExchange.loadtester-01", "test");

    /// <summary>By the byte that a message carries, so that each timestamp replaces the one of 256 messages earlier.</summary>
    private readonly Dictionary<byte, long> sentTimestamps = [];

    private AmqpExchangeSubscription? subscription;
    private int ctr;

    /// <summary>Adds a test with two connections to the current world.</summary>
    public static void Start(BrokerEndpoint endpoint)
    {
        var host = World.Current.Add(new SceneObject(nameof(AMQPTest)));
        host.Add(new AMQPTest(CreateClient(), CreateClient()));

        IBrokerClient CreateClient()
        {
            var client = World.Current.Get<BrokerClientFactory>().Create(host);
            client.Connection = endpoint;
            return client;
        }
    }

    protected override void OnStarted()
    {
        // A message is received in a frame, so the frame time is part of what is measured.
        Clock.TargetRate = FrameRate;
        Run(TestSend(client1));
        Run(Listen(client2));
    }

    private IEnumerator<Wait?> TestSend(IBrokerClient client)
    {
        // A message that is sent before the queue exists is lost.
        yield return Wait.Until(() => subscription?.ConsumerTag is not null);
        while (true)
        {
            if (!client.IsConnected)
                yield return Run(Connect(client));
            var number = (byte)ctr++;
            sentTimestamps[number] = Clock.GetTimestamp();
            client.Publish(Address, [number]);
            yield return Wait.RealSeconds(1);
        }
    }

    private IEnumerator<Wait?> Listen(IBrokerClient client)
    {
        while (true)
        {
            yield return Run(Connect(client));
            subscription = new AmqpExchangeSubscription(Address, HandleExchangeMessageReceived);
            client.Subscribe(subscription);
            yield return Wait.Until(() => !client.IsConnected);
        }
    }

    private static IEnumerator<Wait?> Connect(IBrokerClient client)
    {
        client.Connect();
        yield return Wait.Until(() => client.IsConnected);
    }

    private void HandleExchangeMessageReceived(byte[] received)
    {
        if (received is [var number, ..] && sentTimestamps.TryGetValue(number, out var sent))
            World.Log.Write(LogType.Log, $"Time taken for {number} {Clock.GetElapsedTime(sent)}");
    }
}
