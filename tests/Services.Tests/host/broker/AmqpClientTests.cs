/*
 * Runs the AMQP client against a real broker process that the tests of the class share. Two clocks
 * matter: the broker works in real time, while the client's time limits follow the world's clock,
 * which moves only in Step. Connect and Subscribe return once the broker has confirmed, so a test
 * can publish straight afterwards. StepUntil drives the world until a condition holds, and
 * received and returnedKeys collect what comes back.
 */
using System.Diagnostics;
using System.Net;
using System.Net.Sockets;

/// <summary>The client against a real broker.</summary>
public sealed class AmqpClientTests(PrivateBroker broker) : IClassFixture<PrivateBroker>, IDisposable
{
    private readonly World world = new();
    private readonly List<byte[]> received = [];
    private readonly List<string> returnedKeys = [];
    /// <summary>
    /// Fresh names for each test keep messages and queues of one test out of the others on the
    /// shared broker.
    /// </summary>
    private readonly BrokerAddress address = new($"exchange.{Guid.NewGuid()}", $"key.{Guid.NewGuid()}");

    public void Dispose() => world.Dispose();

    [Fact]
    public void MessagesArriveInOrderAndThoseWithoutAQueueComeBack()
    {
        var sender = Connect();
        var receiver = Connect();
        world.Step(seconds: 60); // Only an attempt to connect has a time limit.

        // Nobody has declared this exchange yet.
        sender.Publish(address, [0]);
        // The message comes back because no queue takes it. Waiting for it here keeps it out of
        // the 200 that follow.
        StepUntil(() => returnedKeys.Count == 1);
        Subscribe(receiver);
        for (var i = 0; i < 200; i++)
            sender.Publish(address, [(byte)i]);
        StepUntil(() => received.Count == 200);

        returnedKeys.ShouldBe([address.RoutingKey]);
        received.Select(static body => (int)body[0]).ShouldBe(Enumerable.Range(0, 200));
    }

    [Fact]
    public void AQueueCanBeReplacedAtOnceByOneOfTheSameName()
    {
        var client = Connect();
        var disconnections = 0;
        client.Disconnected += () => disconnections++;

        for (var count = 1; count <= 20; count++)
        {
            var subscription = Subscribe(client);
            client.Publish(address, [1]);
            StepUntil(() => received.Count == count);
            // The loop does not wait for the queue to go, so the next round declares the same name
            // while the removal may still be under way.
            client.Unsubscribe(subscription);
        }

        disconnections.ShouldBe(0);
        StepUntil(() => !broker.ListQueues().Contains(address.RoutingKey));
    }

    [Fact]
    public void MessagesPublishedBeforeADisconnectAreDelivered()
    {
        var sender = Connect();
        Subscribe(Connect());

        for (var i = 0; i < 50; i++)
            sender.Publish(address, new byte[1000]);
        // No step lies between the last publish and this call, so disconnecting must still send
        // what is waiting.
        using (world.Enter())
            sender.Disconnect();

        StepUntil(() => received.Count == 50);
    }

    [Fact]
    public void TheClientReportsALostBrokerOnceAndConnectsWhenItIsBack()
    {
        var client = Connect();
        Subscribe(client);
        var disconnections = 0;
        client.Disconnected += () => disconnections++;
        // Connecting from within the event is allowed, and it starts the attempts that go on while
        // the broker is down.
        client.Disconnected += client.Connect;

        broker.Kill();
        StepUntil(() => !client.IsConnected);
        // Attempts that fail during these ten seconds must not raise Disconnected again, hence the
        // count of 1 at the end.
        world.Step(seconds: 10);
        broker.Start();
        StepUntil(() => client.IsConnected);
        Subscribe(client);
        client.Publish(address, [1]);
        StepUntil(() => received.Count == 1);

        disconnections.ShouldBe(1);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ABrokerThatStopsReadingIsReportedAndCountsAsLostIfThatLasts(bool lasts)
    {
        var lines = new List<string>();
        world.Log.Written += (_, text, _) => lines.Add(text);
        var client = Connect();
        Subscribe(client);

        broker.SetBlocking(true);
        try
        {
            // The broker blocks a connection at its first publish after the alarm. The clock stands still until it has.
            StepUntil(
                () =>
                {
                    client.Publish(address, [1]);
                    return lines.Exists(static line => line.Contains("low on memory"));
                },
                frameSeconds: 0
            );

            // More than the socket's buffers hold, so that closing it cannot rely on a write.
            for (var i = 0; lasts && i < 200; i++)
                client.Publish(address, new byte[100_000]);
            // The limit is measured on the world's clock, so one step passes it. A block of one
            // second leaves the client connected.
            world.Step(seconds: lasts ? AmqpClient.MaxBlockedSeconds + 1 : 1);
            client.IsConnected.ShouldBe(!lasts);
        }
        finally
        {
            // The alarm affects the whole broker, so it must be lifted even if an assertion fails,
            // or later tests would be blocked too.
            broker.SetBlocking(false);
        }

        if (lasts)
        {
            // The next connection needs the name.
            StepUntil(() => !broker.ListQueues().Contains(address.RoutingKey));
            return;
        }
        // Frames of zero length keep the blocked time at one second, however long the broker takes
        // to recover.
        StepUntil(() => lines.Exists(static line => line.Contains("accepts messages again")), frameSeconds: 0);
        // Passing the limit after the recovery shows that the countdown was cancelled and not just
        // paused.
        world.Step(seconds: AmqpClient.MaxBlockedSeconds + 1);
        client.IsConnected.ShouldBeTrue();
    }

    [Fact]
    public void AWrongPasswordIsReportedButNotLogged()
    {
        var lines = new List<string>();
        world.Log.Written += (_, text, _) => lines.Add(text);
        var client = new AmqpClient { Connection = broker.Endpoint };
        client.Connection.Password = "the-wrong-password";
        world.Add(new SceneObject { Components = [client] });

        client.Connect();
        StepUntil(() => lines.Count > 0);

        lines[0].ShouldContain("Cannot connect to RabbitMQ");
        lines[0].ShouldNotContain(client.Connection.Password);
    }

    [Fact]
    public void AnAttemptToConnectToABrokerThatHangsEndsAndIsRepeated()
    {
        // The listener lets TCP connect but never answers, so the client waits for a handshake
        // that does not come. Port 0 lets the system choose a free port.
        using var listener = new TcpListener(IPAddress.Loopback, port: 0);
        listener.Start();
        var port = ((IPEndPoint)listener.LocalEndpoint).Port;
        var client = new AmqpClient
        {
            Connection = new BrokerEndpoint { Host = "127.0.0.1", AmqpPort = port },
        };
        world.Add(new SceneObject { Components = [client] });
        client.Connect();

        // The second round can only begin if the client connects again by itself after the first
        // attempt has ended.
        for (var attempt = 0; attempt < 2; attempt++)
        {
            StepUntil(listener.Pending);
            using var silent = listener.AcceptSocket();
            // This limit is in real time and keeps the read below from blocking forever if the
            // client leaves its socket open.
            silent.ReceiveTimeout = 60_000;
            world.Step(seconds: 10);

            // The client closes its socket, or they would pile up while the broker hangs.
            SocketError end;
            // The client's opening bytes are read and dropped. The loop ends at 0, which means a
            // closed socket, a reset or the time limit, and only the last is a failure.
            while (silent.Receive(new byte[100], SocketFlags.None, out end) > 0) { }
            end.ShouldNotBe(SocketError.TimedOut);
        }
    }

    private AmqpClient Connect()
    {
        var client = new AmqpClient { Connection = broker.Endpoint };
        // The client is a scene component and makes progress only when its world is stepped.
        world.Add(new SceneObject { Components = [client] });
        client.Returned += returnedKeys.Add;
        client.Connect();
        StepUntil(() => client.IsConnected);
        return client;
    }

    private AmqpExchangeSubscription Subscribe(AmqpClient client)
    {
        var subscription = new AmqpExchangeSubscription(address, received.Add);
        client.Subscribe(subscription);
        // The consumer tag is set once the broker has accepted the consumer. A message published
        // earlier could find no queue and be returned.
        StepUntil(() => subscription.ConsumerTag is not null);
        return subscription;
    }

    /// <param name="frameSeconds">By default, the clock is no faster than the real one, or attempts to connect could end early.</param>
    private void StepUntil(Func<bool> condition, double frameSeconds = 0.001)
    {
        // The two minutes are real time, so a frame length of 0 cannot make the wait endless.
        var waited = Stopwatch.StartNew();
        while (!condition())
        {
            waited.Elapsed.ShouldBeLessThan(TimeSpan.FromMinutes(2));
            world.Step(frameSeconds);
            // The pause gives the broker and the sockets real time to work between frames.
            MainLoop.Sleep(0.001);
        }
    }
}
