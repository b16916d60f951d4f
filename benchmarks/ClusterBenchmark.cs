/*
 * Finds how many matches across two servers run at full pace, and how long an emote takes there
 * and back within one server, over the relay, and over the relay under load. The constructor
 * starts the backend and both servers. Measure then logs in all players, times the bare broker,
 * and only afterwards hands servers and clients to realTime, which steps each at its own rate. Two
 * echo matches carry the emotes that MeasureRoundTrip times, while TryHold adds crowd matches in
 * steps until one fails or the crowd is used up.
 */
using System.Diagnostics;
using RabbitMQ.Client;
using RabbitMQ.Client.Events;
using Tarvel.Infrastructure;

/// <summary>
/// Two game servers at 60 frames a second and a real broker. Clients and backend are connected in memory, so the figures
/// leave out UDP. A round trip is an emote that the opponent's client answers at once: it crosses the relay once each way.
/// </summary>
internal sealed class ClusterBenchmark : IDisposable
{
    private const int MaxMatches = 600;
    /// <summary>
    /// With 600 matches at most there are two steps, so the result can only be 0, 300 or 600 held
    /// matches.
    /// </summary>
    private const int MatchesPerStep = 300;
    private const int LoginsAtOnce = 30;
    /// <summary>
    /// Spreads the joins: a step of 300 matches takes 300 * 0.008 = 2.4 seconds to start.
    /// </summary>
    private const double SecondsBetweenNewMatches = 0.008;
    /// <summary>
    /// Also the longest wait for the answer to a single emote.
    /// </summary>
    private const double JoinTimeoutSeconds = 20;
    private const double MinShareInTime = 0.95;
    private const int RoundTripCount = 15;
    private const int RawRoundTripCount = 1000;

    /// <summary>Keeps the emotes below their rate limit.</summary>
    private const double RoundTripPauseSeconds = 0.08;

    /// <summary>The players who make the load decide at once, and need a tenth of a second for each answer.</summary>
    private const int CrowdFramesPerSecond = 10;

    /// <summary>
    /// The echo clients step about every millisecond, so that their own frames add little to a
    /// round trip. At 60 frames a second each could add up to 17 ms.
    /// </summary>
    private const int MeasuringFramesPerSecond = 1000;

    private readonly PrivateBroker broker = new();
    private readonly TestCluster cluster = new();
    private readonly RealTimeCluster realTime;
    private readonly TestServer[] servers;
    /// <summary>
    /// One list per server, in seconds per frame. These are the lists that realTime.Add returned,
    /// so TryHold must clear them in place and not replace them.
    /// </summary>
    private readonly List<List<double>> serverFrames = [];

    private ClusterBenchmark()
    {
        realTime = new RealTimeCluster(cluster);
        cluster.StartBackend();
        servers = [StartServer(), StartServer()];
    }

    /// <summary>
    /// A match counts only while all its players are connected, so one that loses a player drops
    /// out again. The two echo matches are included.
    /// </summary>
    private int RunningMatchCount =>
        servers.Sum(static server =>
            server.Matches.Count(static match => match is { HasStarted: true, ConnectedPlayerCount: MatchmadeLobbyFormer.PlayersPerMatch })
        );

    public static void Run()
    {
        using var benchmark = new ClusterBenchmark();
        benchmark.Measure();
    }

    public void Dispose()
    {
        // The servers hold connections to the broker, so they go first.
        cluster.Dispose();
        broker.Dispose();
    }

    /// <summary>
    /// Instance depends on the current world, so this must run inside a client's Do or in an event
    /// that the client itself raises.
    /// </summary>
    private static void SendEmote() => MatchInteractions.Instance.Sender!.SendEmoteMessage(EmoteDatabase.Instance.First());

    /// <summary>Returns the median milliseconds of a message from one connection to another and back.</summary>
    private static async Task<double> MeasureRawBrokerAsync(BrokerEndpoint endpoint)
    {
        var factory = new ConnectionFactory
        {
            HostName = endpoint.Host!,
            Port = endpoint.AmqpPort,
            UserName = endpoint.Username!,
            Password = endpoint.Password!,
        };
        await using var asking = await factory.CreateConnectionAsync();
        await using var echoing = await factory.CreateConnectionAsync();
        using var answers = new SemaphoreSlim(0);
        var body = new byte[16];
        // Both queues must exist before the first question. The default exchange routes by queue
        // name and drops a message without a queue, and the loop below would then wait forever.
        var asker = await ListenAsync(asking, "answers", _ => Task.FromResult(answers.Release()));
        await ListenAsync(echoing, "questions", channel => channel.BasicPublishAsync("", "answers", body).AsTask());

        var times = new List<double>();
        // One message is under way at a time, so the times hold no queueing behind other messages.
        while (times.Count < RawRoundTripCount)
        {
            var start = Stopwatch.GetTimestamp();
            await asker.BasicPublishAsync("", "questions", body);
            await answers.WaitAsync();
            times.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        }
        return Figures.Median(times);
    }

    /// <summary>
    /// The queue is exclusive: only this connection may consume from it, though others can publish
    /// to it. The handler is attached before consuming begins, so that no message arrives unheard.
    /// </summary>
    private static async Task<IChannel> ListenAsync(IConnection connection, string queue, Func<IChannel, Task> onMessage)
    {
        var channel = await connection.CreateChannelAsync();
        await channel.QueueDeclareAsync(queue, durable: false, exclusive: true, autoDelete: true);
        var consumer = new AsyncEventingBasicConsumer(channel);
        consumer.ReceivedAsync += (_, _) => onMessage(channel);
        await channel.BasicConsumeAsync(queue, autoAck: true, consumer);
        return channel;
    }

    private void Measure()
    {
        // The server of a pair's first player hosts its match.
        var localPair = LogIn([servers[0], servers[0]]);
        var relayedPair = LogIn([servers[0], servers[1]]);
        // Both players of a pair are on different servers, so every crowd match needs the relay.
        // The first player's server alternates (0 and 1, then 1 and 0), which shares the hosting
        // equally.
        var crowdServers = Enumerable.Range(0, MaxMatches).SelectMany(i => new[] { servers[i % 2], servers[1 - i % 2] });
        // LogIn keeps the order of its entries, so cutting the flat list into pairs afterwards
        // restores the pairs from above. ToList makes all the logins happen here, before anything
        // is timed.
        var crowd = crowdServers.Chunk(LoginsAtOnce).SelectMany(LogIn).Chunk(MatchmadeLobbyFormer.PlayersPerMatch).ToList();
        var rawMs = MeasureRawBrokerAsync(broker.Endpoint).GetAwaiter().GetResult();

        realTime.Add(cluster.Backend!, 1 / TestCluster.FrameSeconds);
        serverFrames.AddRange(servers.Select(server => realTime.Add(server, 1 / TestCluster.FrameSeconds)));
        // The crowd is stepped from here on, so the two unloaded round trips are already measured
        // beside 1,200 idle clients.
        foreach (var seat in crowd.SelectMany(static pair => pair))
            realTime.Add(seat.Client, CrowdFramesPerSecond);
        StartEchoMatch(localPair);
        StartEchoMatch(relayedPair);
        var localMs = MeasureRoundTrip(localPair);
        var relayMs = MeasureRoundTrip(relayedPair);

        var heldMatches = 0;
        // Stays at the unloaded figure if even the first step of matches fails.
        var loadedRelayMs = relayMs;
        foreach (var pairs in crowd.Chunk(MatchesPerStep))
        {
            // The match count is cumulative: the second step adds 300 matches but must hold 600.
            if (TryHold(pairs, heldMatches + pairs.Length, relayedPair) is not { } roundTripMs)
                break;
            heldMatches += pairs.Length;
            loadedRelayMs = roundTripMs;
        }

        cluster.Errors.Distinct().Take(5).ToList().ForEach(Console.WriteLine);
        Figures.Print("errors", cluster.Errors.Count);
        Figures.Print("raw_broker_ms", rawMs);
        Figures.Print("one_server_ms", localMs);
        Figures.Print("relay_ms", relayMs);
        Figures.Print("relay_loaded_ms", loadedRelayMs);
        Figures.Print("relayed_matches", heldMatches);
    }

    /// <summary>Starts more matches. Returns the round trip in milliseconds, or null if the servers no longer keep pace.</summary>
    private double? TryHold(Seat[][] newPairs, int matchCount, Seat[] measuringPair)
    {
        const int EchoMatchCount = 2;
        foreach (var pair in newPairs)
        {
            StartMatch(pair);
            realTime.Run(SecondsBetweenNewMatches);
        }
        // The result is ignored on purpose: after a timeout the figures are still printed, and the
        // count at the end turns the step down.
        realTime.RunUntil(() => RunningMatchCount == matchCount + EchoMatchCount, JoinTimeoutSeconds);
        realTime.Run(seconds: 2);

        // Drops the frames of the joining phase, so that only those during the round trips below
        // are judged.
        serverFrames.ForEach(static frames => frames.Clear());
        var roundTripMs = MeasureRoundTrip(measuringPair);
        var frames = serverFrames.SelectMany(static frames => frames).ToList();
        // Frames of both servers are pooled. Of 200 frames, at least 190 must fit into the frame
        // time to reach 0.95.
        var shareInTime = (double)frames.Count(static seconds => seconds <= TestCluster.FrameSeconds) / frames.Count;
        var runningCount = RunningMatchCount - EchoMatchCount;
        Console.WriteLine(
            $"{runningCount} of {matchCount} matches run: a frame takes {Figures.Median(frames) * 1000:0.0} ms, {shareInTime:P0} in time, "
                + $"a round trip {roundTripMs:0} ms"
        );
        return runningCount == matchCount && shareInTime >= MinShareInTime ? roundTripMs : null;
    }

    private TestServer StartServer()
    {
        var server = cluster.StartServer(_ => ServerSystemConfig.Instance.rabbitMqConfig = broker.Config);
        // The connection is made in real time, so the loop sleeps between steps, and the steps
        // themselves advance the cluster's time by nothing. An error ends the wait, which has no
        // time limit of its own.
        while (!server.Services.LocalRabbitMQCluster!.IsConnected)
        {
            if (cluster.Errors is [var error, ..])
                throw new IOException(error);
            cluster.Step(seconds: 0);
            MainLoop.Sleep(0.01);
        }
        return server;
    }

    /// <summary>Logs in one new player for each entry.</summary>
    private Seat[] LogIn(TestServer[] homes)
    {
        var clients = Array.ConvertAll(homes, server => cluster.StartClient(server, HeadlessBoards.Install));
        var answerCount = 0;
        foreach (var client in clients)
            client.Do(() => client.Client.Login(null, (LoginResultCode _) => answerCount++));
        // All logins of the group are under way together, and the cluster is stepped until each
        // has been answered.
        cluster.StepUntil(() => answerCount == clients.Length);

        // Frozen, so that later logins do not step all the clients before them.
        Array.ForEach(clients, static client => client.IsFrozen = true);
        return [.. clients.Zip(homes, static (client, server) => new Seat(client, server, client.ProfileId))];
    }

    /// <summary>Builds the lobby directly, because a search would pair half of the players on one server.</summary>
    private void StartMatch(Seat[] pair)
    {
        var host = pair[0].Server;
        var lobbies = host.Services.MatchmakingService!;
        // The instance id and location are read inside the host's Do, so that the lobby names the
        // host as the server of its match.
        host.Do(() =>
        {
            var data = LobbyExt.CreateLobbyMetaData(MatchmakingType.Ranked);
            data[LobbyExt.ServerInstanceIdKey] = ActiveMatchTableProvider.OwnInstanceId;
            data[LobbyExt.ServerLocationKey] = RelayRoute.OwnLocation;
            lobbies.CreateLobby(
                LobbyType.Matchmade,
                Lobby.LobbyVisibility.Public,
                pair.Length,
                data,
                metaDataIndexes: [],
                (_, lobbyId) => JoinLobby(pair[1], lobbyId!, () => JoinLobby(pair[0], lobbyId!, () => CreateAndJoinMatch(lobbyId!)))
            );
        });

        // Each player joins through the matchmaking service of their own server, which for the
        // second player of a relayed pair is not the host.
        static void JoinLobby(Seat seat, LobbyId lobbyId, Action onJoined) =>
            seat.Server.Do(() =>
            {
                var data = new Dictionary<string, object?> { [LobbyPlayerExt.DeckIdKey] = PlayerMatchExt.DefaultDeckId };
                seat.Server.Services.MatchmakingService!.JoinLobby(
                    lobbyId,
                    seat.ProfileId,
                    new DisplayName("Player", 1),
                    data,
                    _ => onJoined()
                );
            });

        // The match goes by the id of its lobby, so the clients can join with that id as soon as
        // the table has created it.
        void CreateAndJoinMatch(LobbyId lobbyId)
        {
            ActiveMatchTable.Instance.CreateMatch(lobbies.GetCachedLobby(lobbyId)!, MatchmakingType.Ranked, static _ => { });
            foreach (var (client, _, _) in pair)
                client.Do(() => client.Match.JoinMatch(lobbyId.id!, static _ => { }));
        }
    }

    /// <summary>Starts a match in which nobody moves, and the second player answers every emote.</summary>
    private void StartEchoMatch(Seat[] pair)
    {
        foreach (var (client, _, _) in pair)
        {
            client.Boards.Act = static _ => null;
            realTime.Add(client, MeasuringFramesPerSecond);
        }
        var echo = pair[1].Client;
        // Only the second player answers. If both did, a single emote would go back and forth
        // without end.
        echo.World.Get<MatchInteractions>().OnEmoteMessageReceived += static (_, _) => SendEmote();
        StartMatch(pair);
        // A board on both clients shows that the match has reached them. Emotes sent earlier could
        // get lost and spoil the first measurement.
        if (!realTime.RunUntil(() => Array.TrueForAll(pair, static seat => seat.Client.Boards.Latest != null), JoinTimeoutSeconds))
            throw new TimeoutException($"The match has not started. Errors:\n{string.Join("\n", cluster.Errors)}");
    }

    /// <summary>Returns the median in milliseconds.</summary>
    private double MeasureRoundTrip(Seat[] pair)
    {
        var asker = pair[0].Client;
        var interactions = asker.World.Get<MatchInteractions>();
        var answerCount = 0;
        interactions.OnEmoteMessageReceived += CountAnswer;
        var times = new List<double>();
        while (times.Count < RoundTripCount)
        {
            // The pause grows by a fifteenth of a frame each time, from 80 ms to about 96 ms. This
            // spreads the emotes over a server's frame, where a fixed pause could hit the same
            // moment of it again and again.
            realTime.Run(RoundTripPauseSeconds + TestCluster.FrameSeconds * times.Count / RoundTripCount);
            var start = realTime.Now;
            asker.Do(SendEmote);
            // After n round trips n answers have been counted, so the next one makes the count
            // exceed times.Count.
            if (!realTime.RunUntil(() => answerCount > times.Count, JoinTimeoutSeconds))
                throw new TimeoutException($"An emote was not answered. Errors:\n{string.Join("\n", cluster.Errors.Take(5))}");
            times.Add((realTime.Now - start) * 1000);
        }
        // The relayed pair is measured again under load, each time with a counter of its own, so
        // the old handler must go.
        interactions.OnEmoteMessageReceived -= CountAnswer;
        return Figures.Median(times);

        void CountAnswer(int seat, EmoteType emote) => answerCount++;
    }

    /// <summary>
    /// A logged-in player and the server they are connected to, which need not be the one that
    /// hosts their match.
    /// </summary>
    private sealed record Seat(TestGameClient Client, TestServer Server, ProfileId ProfileId);
}
