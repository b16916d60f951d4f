/*
 * Checks analytics events at three points: the JSON of a message, the datagrams a server sends to
 * a log daemon, and the HTTP posts of offline events. The daemon is a Unix socket bound by the
 * test, whose Receive function searches the waiting datagrams for an event. The posts are caught
 * by Recorder, which replaces the web handler and keeps the parsed bodies.
 */
using System.Net;
using System.Net.Sockets;
using System.Text;
using Newtonsoft.Json.Linq;

public sealed class AnalyticsTests
{
    /// <summary>
    /// The timestamp is in Unix milliseconds and takes the date as UTC: 1514764800000 is midnight
    /// on 1 January 2018. "z" stays before "a" because data keeps the order of the Add calls.
    /// </summary>
    [Fact]
    public void AnEventHasItsEnvelopeAndKeepsTheOrderOfItsData() =>
        new BIMessage("Test", "1.2.3", new DateTime(2018, 1, 1), BIMessageStorageType.ThirtyDays)
            .Add("z", true)
            .Add("a", 1.5f)
            .ToJsonObject()
            .ShouldBe(
                """{"objectName":"Test","gameVersion":"1.2.3","storageType":"30day","timestamp":1514764800000,"data":{"z":true,"a":1.5}}"""
            );

    [Fact]
    public void LoginAndLogoutReachTheLogDaemon()
    {
        using var cluster = new TestCluster();
        using var daemon = new Socket(AddressFamily.Unix, SocketType.Dgram, ProtocolType.Unspecified);
        var server = cluster.StartServer(world =>
        {
            var config = ServerSystemConfig.Instance;
            config.doryConnectionType = DoryConnectionType.UNIX_DATAGRAM_SOCKET;
            config.doryFilename = Path.Combine(world.Application.PersistentFolder!, "daemon");
            // The socket is bound during the server's setup because its path lies in that world's
            // folder.
            daemon.Bind(new UnixDomainSocketEndPoint(config.doryFilename));
        });
        var platform = new ScriptedPlatform { AdvertisingIdentifier = "AB-CD" };
        var ada = cluster.StartPlayer(server, configure: world => world.Set<DevicePlatform>(platform));
        var userId = ada.ProfileId.entryId;

        var login = Receive("Login");
        ada.LogOut();
        var logout = Receive("Logout");

        login.Properties().Select(member => member.Name).Take(3).ShouldBe(["userId", "os", "accountId"]);
        ((string?)login["advertisingIdentifier"]).ShouldBe("abcd");
        ((string?)logout["userId"]).ShouldBe(userId);

        // Datagrams before the wanted event are dropped, so events must be asked for in the order
        // they were sent. It does not wait: an empty socket ends the search with an exception.
        JObject Receive(string eventType)
        {
            var buffer = new byte[65536];
            while (daemon.Available > 0)
            {
                var text = Encoding.UTF8.GetString(buffer, 0, daemon.Receive(buffer));
                // The JSON need not start the datagram, so whatever precedes the object is cut
                // off.
                if (text.IndexOf($"{{\"objectName\":\"{eventType}\"", StringComparison.Ordinal) is >= 0 and var start)
                    return (JObject)JObject.Parse(text[start..])["data"]!;
            }
            throw new InvalidOperationException($"No event {eventType} was sent");
        }
    }

    [Theory]
    [InlineData("", 0)]
    [InlineData("http://analytics.test/", 1)]
    public void AnOfflineEventIsPostedOnlyIfAnAddressIsSet(string url, int expectedPosts)
    {
        using var world = new World();
        using var current = world.Enter();
        var web = new Recorder();
        world.Web.Handler = web;
        world.Set(new ClientSystemConfig { IsInitialised = true, offlineBIURL = url });

        OfflineBI.Instance.SendEvent("Started", new JObject { ["_step"] = 2 });

        web.Posts.Count.ShouldBe(expectedPosts);
        // This also passes on an empty list, so the count above is what decides the case without
        // an address.
        web.Posts.ShouldAllBe(post => (string?)post["short_message"] == "Started" && post["_step"] != null && post["_device_id"] != null);
    }

    private sealed class Recorder : HttpMessageHandler
    {
        public List<JObject> Posts { get; } = [];

        protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancellationToken)
        {
            Posts.Add(JObject.Parse(await request.Content!.ReadAsStringAsync(cancellationToken)));
            return new HttpResponseMessage(HttpStatusCode.OK);
        }
    }
}
