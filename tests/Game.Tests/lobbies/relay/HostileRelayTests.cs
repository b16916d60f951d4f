using Tarvel.Infrastructure;
using static ActiveMatchTableMessageType;

public sealed class HostileRelayTests : RelayTest
{
    /// <summary>Each server's table has one for each location. Bob's relay adds three.</summary>
    private const int QueuesDuringMatch = 7;

    [Fact]
    public void GarbageOnEveryQueueDoesNoHarm()
    {
        StartRankedMatch();
        var random = new Random(7);
        var queues = Broker.Queues.ToArray();
        queues.Length.ShouldBe(QueuesDuringMatch);
        byte[] types = [0, 1, 2, 3, 20, 21, 255];
        var requestsAndReplies = Broker.Published.Where(static message => message.Address.RoutingKey[0] != 'x').ToArray();

        for (var round = 0; round < 400; round++)
        {
            foreach (var queue in queues)
            {
                var body = new byte[random.Next(60)];
                random.NextBytes(body);
                Broker.Publish(queue, [types[random.Next(types.Length)], .. body]);
            }
            foreach (var (address, body) in requestsAndReplies)
                Broker.Publish(address, body[..random.Next(body.Length)]);
            Cluster.Step();
        }

        var digest = Bob.PlayToEnd();
        Ada.PlayToEnd().wasWinner.ShouldBe(!digest.wasWinner);
        Cluster.Errors.ShouldContain(static error => error.Contains("Received invalid AMQP type: 255"));
        Cluster.Errors.Count.ShouldBeLessThan(80);
        Cluster.Errors.Clear();
        ShouldLeaveNothingBehind();
    }

    [Theory]
    [InlineData(JoinMatchRequest, "Ada", "own")]
    [InlineData(LeaveMatchRequest, "Ada", "own")]
    [InlineData(JoinMatchRequest, "a stranger", "own")]
    [InlineData(LeaveMatchRequest, "Bob", "another server's")]
    [InlineData(JoinMatchRequest, "Bob", "a reserved")]
    public void ARequestCannotTakeASeatFromItsPlayer(ActiveMatchTableMessageType type, string user, string replyAddress)
    {
        var lobbyId = StartSilentMatch();
        var userId = user switch
        {
            "Ada" => Ada.ProfileId.entryId!,
            "Bob" => Bob.ProfileId.entryId!,
            _ => new string('x', 1000),
        };
        var sender = replyAddress == "another server's" ? Route with { HomeId = 999 } : Route;
        var playersBefore = Host.Matches.Single().Players.Values.ToArray();

        Home.Do(() =>
        {
            var replyTo = replyAddress == "a reserved" ? new BrokerAddress("amq.reserved", "") : sender.RemoteTable;
            new MatchTableRequest(type, lobbyId, userId, replyTo, sender.HomeId).PublishTo(Route.HostTable);
        });
        Cluster.Advance(seconds: 2);

        Host.Matches.Single().Players.Values.ShouldBe(playersBefore);
        Broker.Queues.Count().ShouldBe(QueuesDuringMatch);
        Broker.Published.ShouldAllBe(static message => message.Address.Exchange.StartsWith("match."));
        Cluster.Errors.Clear();
    }

    [Fact]
    public void TheRecordOfAnEarlierMatchIsNotPaidAgain()
    {
        StartRankedMatch();
        Ada.Concede();
        Ada.PlayToEnd();
        Bob.PlayToEnd();
        var (address, notification) = Broker.Published.Last(static message => message.Address.RoutingKey.StartsWith("rt."));
        Cluster.Advance(seconds: 1);
        StartSilentMatch();

        var forcedFlagIndex = 1 + sizeof(ushort) + Bob.ProfileId.entryId!.Length;
        notification[forcedFlagIndex] = 1;
        Broker.Publish(address, notification).ShouldBeTrue();
        Cluster.Advance(seconds: 1);

        ResultsOf(Bob).ShouldBe([true]);
        Cluster.Errors.RemoveAll(static error => error.Contains("is in another match")).ShouldBe(1);
    }

    [Fact]
    public void APlayerWhoHasForfeitedIsPaidOnceHoweverOftenTheyAsk()
    {
        var lobbyId = StartSilentMatch();

        Bob.Do(() => Bob.Match.ForfeitActiveMatch(static _ => { }));
        Bob.Do(() => Bob.Match.ForfeitActiveMatch(static _ => { }));
        Bob.Do(() => Bob.Match.ForfeitMatch(lobbyId.id!, static _ => { }));
        Cluster.Advance(seconds: 1);

        Bob.TryJoinMatch(lobbyId).ShouldBeFalse();
        Bob.ForfeitMatch(lobbyId).ShouldBeNull();
        ResultsOf(Bob).ShouldBe([false]);

        Cluster.Advance(seconds: 5);
        Ada.LeaveMatch()!.wasWinner.ShouldBeTrue();
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void DisconnectingWhileTheRecordIsOnItsWayNeitherAvoidsALossNorDoublesIt(bool hasLeftBefore)
    {
        var login = Bob.CreateLoginMessage();
        Bob.LogOut();
        Bob.SendLogin(login).ShouldBe(LoginResultCode.SUCCEEDED);
        Cluster.Step(frames: 2);
        var lobbyId = StartSilentMatch();
        if (hasLeftBefore)
        {
            Bob.LeaveMatch();
            Rejoin(Bob, lobbyId);
        }
        Bob.Concede();
        Ada.PlayToEnd();
        Broker.IsDelayed = static queue => queue.StartsWith("rt.");
        Bob.Do(() => Bob.Match.LeaveActiveMatch(static _ => { }));
        DropConnection();

        // A second logout of the same session would have nothing to wait for.
        if (Bob.SendLogin(login) == LoginResultCode.SUCCEEDED)
            DropConnection();
        Broker.IsDelayed = static _ => false;
        Cluster.Advance(seconds: 1);

        Bob.LogIn().ForfeitMatch(lobbyId);
        ResultsOf(Bob).ShouldBe([false]);

        void DropConnection()
        {
            Cluster.Advance(seconds: 0.5);
            Bob.DoOnServer<NetworkEntity>(static entity => entity.Connection!.Disconnect(DisconnectReason.TIMEOUT));
            Cluster.Advance(seconds: 1);
        }
    }

    [Fact]
    public void ACallThatComesBackBeforeTheRecordOfAForcedLeaveDoesNotAvoidTheLoss()
    {
        var lobbyId = StartSilentMatch();
        Bob.Concede();
        Ada.PlayToEnd();
        Cluster.Advance(ActiveMatch.MATCH_END_TIMEOUT - 10);
        Broker.IsDelayed = static queue => queue.StartsWith("rt.");
        Cluster.AdvanceUntil(() => Host.Matches.Count == 0);

        Bob.Do(() => Bob.Match.NetworkRPC(nameof(InGameInteractionServer.SendCardInteraction)));
        Cluster.Advance(seconds: 1);
        IsOnline(Bob, Home).ShouldBeFalse();
        Broker.IsDelayed = static _ => false;
        Cluster.Advance(seconds: 1);

        Bob.LogIn().ForfeitMatch(lobbyId);
        ResultsOf(Bob).ShouldBe([false]);
        ShouldLeaveNothingBehind();
    }

    [Fact]
    public void ACallThatCrossesALeaveDoesNotAvoidTheLoss()
    {
        StartSilentMatch();
        Broker.IsDelayed = static queue => queue.StartsWith("mt.");
        Bob.Do(() => Bob.Match.ForfeitActiveMatch(static _ => { }));
        Cluster.Advance(seconds: 1);

        Ada.Do(static () => MatchInteractions.Instance.Sender!.SendEmoteMessage(EmoteDatabase.Instance.First()));
        Cluster.Advance(seconds: 1);
        Broker.IsDelayed = static _ => false;
        Cluster.Advance(seconds: 1);

        ResultsOf(Bob).ShouldBe([false]);
    }

    [Theory]
    [InlineData("2020-01-01T00:00:00+05:00", 1)]
    [InlineData("\u0001\"\\\u2028", DeckListServer.MaxTextLength / 4)]
    public void NoDeckNameKeepsTheRecordFromItsLoser(string text, int repeats)
    {
        text = string.Concat(Enumerable.Repeat(text, repeats));
        foreach (var player in (TestGameClient[])[Ada, Bob])
        {
            var deck = player.GiveDeck("Storm");
            player.Submit(player.Get(() => new UserDeck(text, text, deck.DeckContentsToBase64()))).ShouldBe(DeckConstructionError.None);
        }
        StartRankedMatch(text, text);

        Bob.Concede();

        Bob.PlayToEnd().heroPlayed.ShouldNotBeNull();
        ResultsOf(Bob).ShouldBe([false]);
    }

    [Fact]
    public void AFloodOfMalformedCallsFillsNeitherTheBrokerNorTheLog()
    {
        StartSilentMatch();
        Broker.Published.Clear();

        for (var frame = 0; frame < 60; frame++)
        {
            for (var i = 0; i < 20; i++)
                Bob.Do(static () => MatchInteractions.Instance.Sender!.SendInteraction("SendBuffInteraction", []));
            Cluster.Step();
        }

        Broker.Published.Count.ShouldBeInRange(40, 70);
        Cluster.Errors.RemoveAll(static error => error.Contains("SendBuffInteraction")).ShouldBeInRange(1, 10);
        Cluster.Advance(seconds: 1);
        Bob.Concede();
        Ada.PlayToEnd().wasWinner.ShouldBeTrue();
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AnOversizedCallOrAnswerDisconnectsItsSenderAndDoesNotAvoidTheLoss(bool isAnswer)
    {
        var lobbyId = StartSilentMatch();
        var userId = Bob.ProfileId.entryId!;

        if (isAnswer)
        {
            Bob.Do(() => Bob.Match.Object.AddNetworkBehaviour<LongAnswerer>());
            var proxy = Host.Get(() => ActiveMatchTable.Instance.GetRemoteUserComponent<NetworkEntity>(userId))!;
            Host.Do(() => proxy.NetworkRPCWithReply<string>(nameof(LongAnswerer.GetText)));
        }
        else
        {
            Bob.Do(static () => MatchInteractions.Instance.Sender!.SendInteraction("SendCardInteraction", [new string('x', 30_000)]));
        }
        Cluster.Advance(seconds: 1);

        IsOnline(Bob, Home).ShouldBeFalse();
        Broker.Published.ShouldAllBe(static message => message.Body.Length < 30_000);
        Bob.LogIn().ForfeitMatch(lobbyId);
        ResultsOf(Bob).ShouldBe([false]);
    }

    private sealed class LongAnswerer : NetworkBehaviour
    {
        [NetworkRPC]
        public string GetText() => new('x', 30_000);
    }
}
