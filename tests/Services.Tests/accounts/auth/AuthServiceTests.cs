using System.Net;

public abstract class AuthServiceTests(bool usesBackend) : ServiceTest<AuthService>(usesBackend)
{
    private static readonly ThirdPartyAuthId[] PlatformIds =
    [
        new(ThirdPartyAuthType.GOOGLE_PLAY, "b"),
        new(ThirdPartyAuthType.GAME_CENTER_IOS, "a"),
    ];

    [Fact]
    public void ADeviceKeepsItsUserAndNeedsItsKey()
    {
        var first = Auth("device", "key");
        var second = Auth("device", "key");

        first.Result.ShouldBe(AuthResult.SUCCEEDED);
        (second.AccountId, second.RootProfileId).ShouldBe((first.AccountId, first.RootProfileId));
        Auth("other", "key").RootProfileId.ShouldNotBe(first.RootProfileId);
        Auth("device", "other key").Result.ShouldBe(AuthResult.FAILED);
    }

    [Fact]
    public void UnknownPlatformAccountsAreAnsweredInOrder() =>
        LookUp().ShouldBe(LookupUserData.Failures(PlatformIds, LookupUserResult.ACCOUNT_NOT_FOUND));

    private AuthResultData Auth(string deviceId, string deviceKey) =>
        Call<AuthResultData>(done =>
            Service.Auth(deviceId, deviceKey, new(), IPAddress.IPv6Loopback, conflictResolution: [], doNotCreateUser: false, done)
        );

    private IReadOnlyList<LookupUserData> LookUp() =>
        Call<IReadOnlyList<LookupUserData>>(done => Service.LookupUsersByThirdParty(PlatformIds, done));

    public sealed class Mock() : AuthServiceTests(usesBackend: false);

    public sealed class Network() : AuthServiceTests(usesBackend: true)
    {
        [Fact]
        public void ATimeOutAndADeadLinkAreToldApart()
        {
            Cluster.Web.Filter = static message => !message.Text.Contains("updateAccountLinks");
            Link().ShouldBe(LinkAccountReplyCode.TimedOut);

            Cluster.Backend!.Kill();
            Cluster.Step();
            Cluster.Errors.Clear();
            Link().ShouldBe(LinkAccountReplyCode.FailedNotConnectedToBackend);
            Auth("device", "key").RootProfileId.ShouldBe("");
            LookUp().ShouldBe(LookupUserData.Failures(PlatformIds, LookupUserResult.FAILED_RETRYABLE));
            Cluster.Errors.ShouldBeEmpty();

            LinkAccountReplyCode Link() =>
                Call<LinkAccountReplyCode>(done => Service.UpdateAccountLinks("device", ThirdPartyAuthType.NONE, null, "account", done));
        }
    }
}
