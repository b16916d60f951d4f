using Newtonsoft.Json.Linq;

public sealed class SyncOrderTests : IDisposable
{
    private const int TooLongForAMessage = 40_000;

    private readonly TestNetwork network = new(() => [new Notes(isServer: true)], () => [new Notes(isServer: false)]);

    private sealed class Notes(bool isServer) : NetworkBehaviour
    {
        public SyncArrayString Lines { get; } = new(isServer);

        public RPCReply<bool> AskToAdd(int length) => NetworkRPCWithReply<bool>(nameof(Add), length);

        [NetworkRPC]
        public void Add(int length, Action<bool> reply)
        {
            Lines.Add(new string('x', length));
            AfterNextSync(reply, true);
        }
    }

    [Fact]
    public void ChangesMadeByACallbackInAnotherBehaviourAreSent()
    {
        var (ada, ben) = (network.Join(), network.Join());
        var lines = ben.GetOnServer<Notes>().Lines;
        lines.Add("first");
        ada.DoOnServer<Notes>(notes => notes.AfterNextSync(() => lines.Add("second")));
        network.Step(3);
        ben.Get<Notes>().Lines.ShouldBe(["first", "second"]);
    }

    [Fact]
    public void ChangesMadeByADisconnectHandlerAreSent()
    {
        var (ada, ben) = (network.Join(), network.Join());
        network.Step(2);
        var lines = ben.GetOnServer<Notes>().Lines;
        network.Server.OnClientDisconnected += _ => lines.Add("second");
        lines.Add("first");
        ada.DoOnServer<Notes>(_ =>
        {
            // Fills Ada's queue, so that she is dropped for the update.
            using var filler = PooledNetworkWriter.Get();
            filler.Write((byte)99);
            while (ada.OnServer.SendNetworkMessage(filler)) { }
        });
        network.Step(3);
        ada.Client.IsConnected.ShouldBeFalse();
        ben.Get<Notes>().Lines.ShouldBe(["first", "second"]);
    }

    [Fact]
    public void OtherPlayersJoiningAndLeavingDoNotFillAPlayersQueue()
    {
        var ada = network.Join();
        ada.DoOnServer<Notes>(notes =>
        {
            for (var i = 0; i < 20; i++)
                network.Server.NetworkDestroy(network.Server.NetworkSpawnFromPrefab(network.Server.userPrefab!)!.Object);
            notes.Lines.Add("still here");
        });
        network.Step(3);
        ada.Get<Notes>().Lines.ShouldBe(["still here"]);
    }

    [Fact]
    public void AValueThatCannotBeWrittenEndsTheConnectionWithoutAReply()
    {
        var ada = network.Join();
        var isConfirmed = false;
        ada.Do<Notes>(notes => notes.AskToAdd(TooLongForAMessage).HandleReply(reply => isConfirmed = reply));
        network.Step(4);
        isConfirmed.ShouldBeFalse();
        ada.Client.IsConnected.ShouldBeFalse();
        network.Errors.ShouldHaveSingleItem().ShouldContain("too long");
    }

    [Fact]
    public void TextThatCouldNotBeForwardedIsRefusedOnArrival()
    {
        var writer = new NetworkWriter();
        writer.WriteBytesFull([.. Enumerable.Repeat((byte)0xFF, 11_000)]);
        Should.Throw<IndexOutOfRangeException>(() => new NetworkReader(writer.AsArray(), writer.Position).ReadString());

        writer.SeekZero();
        writer.Write(new JObject { ["a"] = new JArray(new int[10_000]) }.ToString(Newtonsoft.Json.Formatting.None));
        Should.Throw<IndexOutOfRangeException>(() => new NetworkReader(writer.AsArray(), writer.Position).ReadJObject());
    }

    public void Dispose() => network.Dispose();
}
