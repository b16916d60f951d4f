using Newtonsoft.Json.Linq;
using Tarvel.Infrastructure;

/// <summary>Ada stays on her server and watches Bob, who changes servers. The servers and the backend have different dates.</summary>
public sealed class PresenceDateTests : SocialTest
{
    public PresenceDateTests()
        : base(usesBackend: true) => AddFriend(Ada, BobPuid).ShouldBeTrue();

    private bool SeesBobOnline
    {
        get
        {
            Settle();
            return Ada.Half<FriendListClient>().AllFriends.ShouldHaveSingleItem().VisibleAsOnline;
        }
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void AFriendIsSeenOnAnyServerWhateverTheDates(int seed)
    {
        var random = new Random(seed);
        Bob.LogOut();
        for (var login = 0; login < 10; login++)
        {
            foreach (var process in (TestProcess[])[AdaServer, BobServer, Cluster.Backend!])
                process.World.Clock.UtcNow = Cluster.UtcNow.AddHours(random.GetItems([-9000, -5, 0, 5, 9000], 1)[0]);
            LogBobInTo(random.Next(2) == 0 ? AdaServer : BobServer);
            SeesBobOnline.ShouldBeTrue($"login {login}");

            Bob.LogOut();
            SeesBobOnline.ShouldBeFalse($"login {login}");
        }
    }

    [Theory]
    [InlineData(0)]
    [InlineData(5)]
    public void AFriendIsSeenAfterTheirServersDateIsCorrected(int hoursAhead)
    {
        Bob.LogOut();
        BobServer.World.Clock.UtcNow += TimeSpan.FromHours(hoursAhead);
        Bob.LogIn();
        SeesBobOnline.ShouldBeTrue();
        Bob.LogOut();

        BobServer.Restart();
        Bob.LogIn();
        SeesBobOnline.ShouldBeTrue();
    }

    /// <summary>What the old server had sent before the login on the new one arrives after it.</summary>
    [Theory]
    [InlineData(0, false)]
    [InlineData(0, true)]
    [InlineData(5, false)]
    [InlineData(5, true)]
    public void LateMessagesOfTheOldServerChangeNothing(int hoursAhead, bool areAllLate)
    {
        Bob.LogOut();
        BobServer.World.Clock.UtcNow += TimeSpan.FromHours(hoursAhead);
        List<JObject> late = [];
        if (areAllLate)
            HoldBack();
        Bob.LogIn();
        HoldBack();
        Bob.LogOut();
        Cluster.Web.Filter = null;
        LogBobInTo(AdaServer);
        SeesBobOnline.ShouldBeTrue();

        var link = ((NetworkServiceConnection)BobServer.Services.PresenceService!).Connection!;
        late.Count.ShouldBeGreaterThan(0);
        foreach (var message in late)
        {
            BobServer.Do(() => link.SendNotification((string)message["method"]!, version: 1, (JObject)message["params"]!));
            SeesBobOnline.ShouldBeTrue($"{message}");
        }

        void HoldBack() =>
            Cluster.Web.Filter = message =>
            {
                var isLate = message.IsFromClient && message.Text.Contains("Presence\"") && message.Text.Contains(BobId.entryId!);
                if (isLate)
                    late.Add(JObject.Parse(message.Text));
                return !isLate;
            };
    }

    /// <summary>A server that hung still has Bob when it goes on, and publishes all its players again.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(5)]
    public void AServerThatWasCutOffDoesNotTakeAFriendBack(int hoursAhead)
    {
        Bob.LogOut();
        BobServer.World.Clock.UtcNow += TimeSpan.FromHours(hoursAhead);
        Bob.LogIn();
        BobServer.IsFrozen = true;
        Bob.Kill();
        Cluster.Advance(seconds: 30);
        Bob.Start();
        LogBobInTo(AdaServer);
        SeesBobOnline.ShouldBeTrue();

        BobServer.IsFrozen = false;
        for (var second = 0; second < 30; second++)
        {
            Cluster.Advance(seconds: 1);
            SeesBobOnline.ShouldBeTrue($"{second} s later");
        }
    }

    private void LogBobInTo(TestServer server)
    {
        Bob.Do(() => ClientNetworkConfig.Instance.staticConnectPort = server.GamePort);
        Bob.LogIn();
    }
}
