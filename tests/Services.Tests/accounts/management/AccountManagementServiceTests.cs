using System.Net;
using Newtonsoft.Json.Linq;
using ConsumeCode = Tarvel.Infrastructure.ConsumeAccountLinkingCodeReplyCode;
using CreateCode = Tarvel.Infrastructure.CreateAccountLinkingCodeReplyCode;

public abstract class AccountManagementServiceTests(bool usesBackend) : ServiceTest<AccountManagementService>(usesBackend)
{
    [Fact]
    public void ACodeWorksForItsTypeUntilItExpires()
    {
        var (result, code, ttlSeconds) = Create("ada");
        (result, ttlSeconds).ShouldBe((CreateCode.Success, 120));
        code.ShouldNotBeNull().ShouldMatch("^[CFHJKMPRTWXY]{8}$");

        Consume(code, "other type").ShouldBe((ConsumeCode.FailedNotFound, null));
        Consume(code.ToLowerInvariant()).ShouldBe((ConsumeCode.FailedNotFound, null));
        Consume(code).ShouldBe((ConsumeCode.Success, "ada"));
        Cluster.SkipTime(TimeSpan.FromDays(1));
        Cluster.Advance(seconds: 117);
        Consume(code).ShouldBe((ConsumeCode.Success, "ada"));
        Cluster.Advance(seconds: 2);
        Consume(code).ShouldBe((ConsumeCode.FailedNotFound, null));
    }

    [Fact]
    public void IdsMapToEachOtherAndUnknownOnesToNull()
    {
        var auth = Call<AuthResultData>(done =>
            Server.Services.AuthService!.Auth(
                "device",
                "key",
                new(),
                IPAddress.Loopback,
                conflictResolution: null,
                doNotCreateUser: false,
                done
            )
        );
        var puid = LookUp(done => Service.LookupPuidFromUserId(auth.RootProfileId!, done.Invoke)).ShouldNotBeNull();

        LookUp(done => Service.LookupUserIdFromPuid(puid, done.Invoke)).ShouldBe(auth.RootProfileId);
        LookUp(done => Service.LookupUserIdFromAccountId(auth.AccountId!, done.Invoke)).ShouldBe(auth.RootProfileId);
        LookUp(done => Service.LookupPuidFromUserId("nobody", done.Invoke)).ShouldBeNull();
        LookUp(done => Service.LookupUserIdFromPuid("BBBBBBBB", done.Invoke)).ShouldBeNull();
        LookUp(done => Service.LookupUserIdFromAccountId("nobody", done.Invoke)).ShouldBeNull();

        string? LookUp(Action<Action<bool, string?>> operation) =>
            Call<string?>(done => operation((success, id) => done(success ? id : "failed")));
    }

    [Fact]
    public void EventsOfOneMomentKeepTheirOrderAndAreDeletedAfterReading()
    {
        const long TooLargeForADouble = (1L << 53) + 1;
        Server.Do(() =>
        {
            Service.SendEvent("ada", "first", new JObject { ["amount"] = TooLargeForADouble }, static _ => { });
            Service.SendEvent("bob", "other", [], static _ => { });
            Service.SendEvent("ada", "second", messageBody: null, static _ => { });
        });

        var events = Retrieve("ada", from: 0, deleteTo: null)!;
        events.Select(static message => message.messageType).ShouldBe(["first", "second"]);
        ((long)events[0].messageBody!["amount"]!, events[1].messageBody).ShouldBe((TooLargeForADouble, null));
        Retrieve("ada", from: events[1].timestamp, deleteTo: null)!.Single().uuid.ShouldBe(events[1].uuid);

        Retrieve("ada", from: 0, deleteTo: events[1].timestamp)!.Length.ShouldBe(2);
        Retrieve("ada", from: 0, deleteTo: null).ShouldBeEmpty();
        Retrieve("bob", from: 0, deleteTo: null).ShouldHaveSingleItem();
    }

    [Fact]
    public void EventsAreDeletedAlthoughAnEarlierOneHasADateFarAhead()
    {
        var year = TimeSpan.FromDays(365);
        Cluster.SkipTime(year);
        Send("ahead");
        Cluster.SkipTime(-year);
        Send("first");
        Send("second");

        Retrieve("ada", from: 0, deleteTo: Cluster.UtcNow.AddHours(1).ToUnixTimeMilliseconds())!
            .Select(static message => message.messageType)
            .ShouldBe(["first", "second", "ahead"]);

        Retrieve("ada", from: 0, deleteTo: null)!.ShouldHaveSingleItem().messageType.ShouldBe("ahead");

        void Send(string type) => Call<bool>(done => Service.SendEvent("ada", type, [], done.Invoke)).ShouldBeTrue();
    }

    private (CreateCode Result, string? Code, int TtlSeconds) Create(string accountId) =>
        Call<(CreateCode, string?, int)>(done =>
            Service.CreateAccountLinkingCode("type", accountId, (result, code, ttl) => done((result, code, ttl)))
        );

    private (ConsumeCode Result, string? AccountId) Consume(string code, string type = "type") =>
        Call<(ConsumeCode, string?)>(done =>
            Service.ConsumeAccountLinkingCode(type, code, (result, accountId) => done((result, accountId)))
        );

    private AccountEventMessage[]? Retrieve(string userId, long from, long? deleteTo) =>
        Call<AccountEventMessage[]?>(done => Service.RetrieveEvents(userId, from, deleteTo, (_, messages) => done(messages)));

    public sealed class Mock() : AccountManagementServiceTests(usesBackend: false)
    {
        [Fact]
        public void ReplacedAndExpiredCodesAreDropped()
        {
            var mock = (MockAccountManagementService)Service;
            var replaced = Create("ada").Code!;
            Create("ada");
            Create("bob");
            mock.CodeCount.ShouldBe(2);
            Consume(replaced).Result.ShouldBe(ConsumeCode.FailedNotFound);

            Cluster.Advance(seconds: 121);
            Create("cleo");
            mock.CodeCount.ShouldBe(1);
        }
    }

    public sealed class Network() : AccountManagementServiceTests(usesBackend: true)
    {
        [Fact]
        public void ATimeOutAndADeadLinkAreToldApart()
        {
            Cluster.Web.Filter = static message => !message.Text.Contains("AccountLinkingCode");
            Create("ada").ShouldBe((CreateCode.TimedOut, null, -1));
            Consume("code").ShouldBe((ConsumeCode.TimedOut, null));
            Cluster.Errors[^1].ShouldContain("Error consuming account linking code. Code: 10005");

            Cluster.Backend!.Kill();
            Cluster.Step();
            Create("ada").ShouldBe((CreateCode.FailedNotConnectedToBackend, null, -1));
            Consume("code").ShouldBe((ConsumeCode.FailedNotConnectedToBackend, null));
            Retrieve("ada", from: 0, deleteTo: null).ShouldBeNull();
        }
    }
}
