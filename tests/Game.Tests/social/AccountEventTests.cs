using Newtonsoft.Json.Linq;
using Tarvel.Infrastructure;

public abstract class AccountEventTests : SocialTest
{
    private readonly List<string> gifts = [];

    protected AccountEventTests(bool usesBackend)
        : base(usesBackend)
    {
        BobServer.World.Get<PlayerEntity>().CreateExtraComponents = () => [new GiftReceiver(gifts)];
        Bob.LogOut();
    }

    [Fact]
    public void AnEventIsHandledOnceAtTheNextLogin()
    {
        Send("gift", "first");
        Send("gift", "second");
        Bob.LogIn();
        Settle();
        gifts.ShouldBe(["first", "second"]);

        // An event can be stored a little late, with a date before the retrieval.
        var store = (Cluster.Backend ?? (TestProcess)AdaServer).World.Clock;
        store.UtcNow -= TimeSpan.FromMinutes(1);
        Send("gift", "late");
        store.UtcNow += TimeSpan.FromMinutes(1);
        Send("gift", "third");
        Settle();
        gifts.Count.ShouldBe(2);

        // Events are fetched again for five minutes, and deleted at the login after that.
        foreach (var minutes in (int[])[0, 6, 0])
        {
            Bob.LogOut();
            Cluster.Step(frames: minutes * 60, seconds: 1);
            Bob.LogIn();
            Settle();
        }
        gifts.ShouldBe(["first", "second", "late", "third"]);
        AdaServer.Call<int>(done => Accounts.RetrieveEvents(BobId.entryId!, 0, null, (_, events) => done(events!.Length))).ShouldBe(0);
        Cluster.Errors.ShouldBeEmpty();
    }

    [Theory]
    [InlineData(3)]
    [InlineData(365 * 24)]
    public void NoEventIsLostAfterADateThatWasAhead(int hours)
    {
        Cluster.SkipTime(TimeSpan.FromHours(hours));
        Bob.LogIn();
        Settle();
        Bob.LogOut();
        Cluster.SkipTime(TimeSpan.FromHours(-hours));

        Send("gift", "late");
        Bob.LogIn();
        Settle();

        gifts.ShouldBe(["late"]);
    }

    [Theory]
    [InlineData(3)]
    [InlineData(365 * 24)]
    public void NoEventIsHandledAgainWhenTheDateIsSetBack(int hours)
    {
        Send("gift", "first");
        foreach (var skippedHours in (int[])[0, 1, -hours, hours])
        {
            Cluster.SkipTime(TimeSpan.FromHours(skippedHours));
            Bob.LogIn();
            Settle();
            Bob.LogOut();
        }

        gifts.ShouldBe(["first"]);
    }

    /// <summary>The service dates the events, and both computers' dates change between the logins.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void EachEventIsHandledOnceWhateverTheDates(int seed)
    {
        var random = new Random(seed);
        var names = Enumerable.Range(0, 15).Select(static i => $"{i}").ToList();
        foreach (var name in names)
        {
            foreach (var process in (TestProcess[])[BobServer, Cluster.Backend ?? (TestProcess)BobServer])
                process.World.Clock.UtcNow = Cluster.UtcNow.AddMinutes(random.GetItems([-600_000, -60, -4, 0, 4, 60, 600_000], 1)[0]);
            Send("gift", name);
            Bob.LogIn();
            Settle();
            Bob.LogOut();
        }

        gifts.ShouldBe(names, ignoreOrder: true);
    }

    [Fact]
    public void ABadEventIsLoggedOnceAndDoesNotStopTheOthers()
    {
        Send("unknown", "lost");
        Send("gift", name: null);
        Send("gift", "kept");
        Send("gift", "kept");
        Bob.LogIn();
        Settle();
        Relog(Bob);

        gifts.ShouldBe(["kept"]);
        Cluster.Errors.Count.ShouldBe(3);
        Cluster.Errors[0].ShouldContain("No handler for message of type \"unknown\"");
        Cluster.Errors[1].ShouldContain("Exception handling message of type \"gift\"");
    }

    private AccountManagementService Accounts => AdaServer.Services.AccountManagementService!;

    private void Send(string type, string? name)
    {
        var body = name is null ? null : new JObject { ["name"] = name };
        AdaServer.Call<bool>(done => Accounts.SendEvent(BobId.entryId!, type, body, done.Invoke)).ShouldBeTrue();
    }

    public sealed class Mock() : AccountEventTests(usesBackend: false);

    public sealed class Network() : AccountEventTests(usesBackend: true)
    {
        [Fact]
        public void AFailedRetrievalLosesNothing()
        {
            Send("gift", "late");
            Cluster.Step(frames: 6 * 60, seconds: 1);
            Cluster.Web.Filter = static message => !message.Text.Contains("retrieveEventList");
            Bob.LogIn();
            Cluster.Advance(seconds: 20);
            gifts.ShouldBeEmpty();

            Cluster.Web.Filter = null;
            Relog(Bob);
            gifts.ShouldBe(["late"]);
        }

        [Theory]
        [InlineData(0)]
        [InlineData(1)]
        public void ALostReplyLosesNothingIfTheServerIsAhead(int hours)
        {
            BobServer.World.Clock.UtcNow += TimeSpan.FromHours(hours);
            Send("gift", "first");
            Bob.LogIn();
            Settle();
            Bob.LogOut();

            Send("gift", "second");
            Cluster.Web.Filter = static message => !message.Text.Contains("second");
            Bob.LogIn();
            Cluster.Advance(seconds: 20);
            gifts.ShouldBe(["first"]);

            Cluster.Web.Filter = null;
            Relog(Bob);
            gifts.ShouldBe(["first", "second"]);
        }
    }

    private sealed class GiftReceiver(List<string> gifts) : Component
    {
        [AutoWired]
        private readonly AccountEventDispatcherServer dispatcher = null!;

        protected override void OnStarted() => dispatcher.AddHandler("gift", Receive);

        private void Receive(AccountEventMessage message)
        {
            var name = (string)message.messageBody!["name"]!;
            if (name != "kept" || !dispatcher.TryDetectDuplicate(message, name, TimeSpan.Zero))
                gifts.Add(name);
        }
    }
}
