#pragma warning disable IDE0051 // Remote call handlers may be private: they are called by name.

public sealed class CallTests : IDisposable
{
    [NetworkSyncId("Score")]
    private sealed class ScoreServer : NetworkBehaviour
    {
        private readonly SyncValueInt points = new();

        public int Pokes { get; private set; }

        public int Points => points;

        [NetworkRPC]
        private void Add(int amount, Action<int> reply)
        {
            points.Value += amount;
            AfterNextSync(reply, points.Value);
        }

        [NetworkRPC]
        private void Poke() => Pokes++;

        [NetworkRPC]
        private string Shout(string text) => text.ToUpperInvariant();

        [NetworkRPC]
        private int Both(Action<int> ignored) => 1;

        [NetworkRPC]
        private int Fail() => throw new InvalidOperationException("on purpose");

        [NetworkRPC]
        private void Silence(Action<int> neverCalled) { }

        public RPCReply<int> Ask() => NetworkRPCWithReply<int>("HowMany", points.Value);

        public void Send(int number) => NetworkRPC("Record", number);
    }

    [NetworkSyncId("Score")]
    private sealed class ScoreClient : NetworkBehaviour
    {
        private readonly SyncValueInt points = new();

        public int Points => points;

        public List<int> Events { get; } = [];

        public RPCReply<T> Call<T>(string name, params object[] arguments) => NetworkRPCWithReply<T>(name, arguments);

        public void Send(string name) => NetworkRPC(name);

        [NetworkRPC]
        private int HowMany(int add) => 10 + add;

        [NetworkRPC]
        private void Record(int number) => Events.Add(number);
    }

    [NetworkSyncId("League")]
    private sealed class LeagueServer : NetworkBehaviour
    {
        [NetworkRPC]
        private void Add(string player) { }
    }

    private readonly TestNetwork network = new(() => [new ScoreServer()], () => [new ScoreClient()]);

    public void Dispose() => network.Dispose();

    [Fact]
    public void ANewStateArrivesBeforeTheReplyThatRefersToIt()
    {
        var (ada, ben) = (network.Join(), network.Join());
        var seen = (Reply: 0, Points: 0);
        ada.Do<ScoreClient>(score => score.Call<int>("Add", 3).HandleReply(reply => seen = (reply, score.Points)));
        network.Step(2);
        seen.ShouldBe((3, 3));
        ben.See<ScoreClient>(ada).Points.ShouldBe(3);
        network.Errors.ShouldBeEmpty();
    }

    [Fact]
    public void TwoCallsOfOneNameOnAnEntityAreReportedWithTheirClasses()
    {
        using var clash = new TestNetwork(() => [new ScoreServer(), new LeagueServer()], () => [new ScoreClient()]);
        clash.Join();
        clash.Errors[0].ShouldContain(nameof(ScoreServer));
        clash.Errors[0].ShouldContain(nameof(LeagueServer));
    }

    [Fact]
    public void EachKindOfHandlerReplies()
    {
        var ada = network.Join();
        var answers = new List<object>();
        ada.Do<ScoreClient>(score =>
        {
            score.Send("Poke");
            score.Call<string>("Shout", "hey").HandleReply(answers.Add);
            score.Call<int>("Both").HandleReply(answer => answers.Add(answer));
            score.Call<int>("Fail").HandleReply(answer => answers.Add(answer), () => answers.Add("error"));
            score.Call<int>("Nobody").HandleReply(answer => answers.Add(answer), () => answers.Add("error"));
        });
        network.Step(2);
        answers.ShouldBe(["HEY", 1]);
        ada.GetOnServer<ScoreServer>().Pokes.ShouldBe(1);
        network.Errors.ShouldHaveSingleItem().ShouldStartWith("NetworkRPC: Exception invoking RPC Fail\n");
    }

    [Fact]
    public void TheServersFirstCallsWaitUntilTheClientHasItsPlayer()
    {
        var answer = 0;
        network.Server.OnPlayerCreated += player =>
        {
            var score = player.Object.Get<ScoreServer>()!;
            score.Send(1);
            score.Send(2);
            score.Ask().HandleReply(reply => answer = reply);
        };
        var ada = network.Join();
        network.Step(2);
        ada.Get<ScoreClient>().Events.ShouldBe([1, 2]);
        answer.ShouldBe(10);
    }

    [Fact]
    public void ACallerIsNotifiedWhenAReplyWillNotCome()
    {
        var ada = network.Join();
        var errors = 0;
        RPCReply<int> late = null!;
        ada.Do<ScoreClient>(score =>
        {
            score.Call<int>("Silence").HandleReply(_ => { }, () => errors++);
            late = score.Call<int>("Silence");
        });
        network.Step(2);
        using (ada.World.Enter())
            ada.Client.Disconnect(DisconnectReason.CLIENT_LOGOUT);
        network.Step();
        errors.ShouldBe(1);
        late.HandleReply(_ => { }, () => errors++); // attached only after the call had failed
        errors.ShouldBe(2);
        network.Server.NumConnections.ShouldBe(0);
    }

    [Fact]
    public void ACancelledReplyIsDroppedWhenItComes()
    {
        var ada = network.Join();
        var events = new List<string>();
        ada.Do<ScoreClient>(score =>
        {
            var reply = score.Call<string>("Shout", "hey");
            reply.HandleReply(events.Add, "default");
            reply.Cancel();
        });
        network.Step(2);
        events.ShouldBe(["default"]);
    }

    [Fact]
    public void ReceivingACallAllocatesNothing()
    {
        var ada = network.Join();
        using var _ = network.World.Enter();
        using var call = PooledNetworkWriter.Get(NetworkInternal.InternalMessageType.RPC);
        call.Write(0);
        call.Write(StringHash.Of("Poke"));
        var id = ada.OnServer.ConnectionId;
        Allocations.Measure(() => network.Server.HandleDataEvent(id, channelId: 0, call.AsArray(), call.Position)).ShouldBe(0);
        ada.GetOnServer<ScoreServer>().Pokes.ShouldBePositive();
    }

    /// <summary>Forwards a player's calls unparsed, as the relay to a match's host does.</summary>
    private sealed class Relay : Component
    {
        public byte[] Passed { get; private set; } = [];

        public void Divert(NetworkEntity entity, string name)
        {
            var method = typeof(Relay).GetMethod(nameof(Pass))!;
            entity.RegisterRPC(name, this, method, method.GetParameters());
        }

        public void Pass(NetworkReader reader, Action<NetworkReader> reply)
        {
            reader.SeekZero();
            Passed = reader.ReadBytes(reader.BytesLeft);
            var answer = new NetworkWriter();
            answer.Write("from afar");
            reply(new NetworkReader(answer.ToArray(), answer.Position));
        }
    }

    [Fact]
    public void ARelayReceivesTheRawCallAndRepliesForItsTarget()
    {
        var ada = network.Join();
        var relay = new Relay();
        network.World.Add(new SceneObject("Relay") { Components = [relay] });
        ada.DoOnServer<NetworkEntity>(entity => relay.Divert(entity, "Shout"));
        string? answer = null;
        ada.Do<ScoreClient>(score => score.Call<string>("Shout", "hey").HandleReply(reply => answer = reply));
        network.Step(2);
        answer.ShouldBe("from afar");
        relay.Passed[0].ShouldBe((byte)20);
        relay.Passed[^5..].ShouldBe([3, 0, (byte)'h', (byte)'e', (byte)'y']);
        ada.DoOnServer<NetworkEntity>(entity => entity.UnregisterRPC("Shout"));
    }
}
