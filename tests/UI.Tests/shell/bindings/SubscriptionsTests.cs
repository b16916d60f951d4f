public sealed class SubscriptionsTests : IDisposable
{
    private readonly TestShell shell = new TestShell().Start([typeof(Page), typeof(OtherPage)]);
    private readonly List<string> log = [];

    [Theory]
    [InlineData("reply", "reply 7")]
    [InlineData("failure", "failed")]
    [InlineData("logout", "failed")]
    [InlineData("hide", "")]
    [InlineData("silence", "failed")]
    public void ACallReleasesItsLoadingScreenOnceHoweverItEnds(string ending, string expected)
    {
        shell.Player.LogIn();
        var cover = shell.UI.TranslucentLoadingScreen;
        Action<int> reply = null!;
        Action fail = null!;
        shell
            .Open<Page>()
            .WhileActive.CallUnderCover<int>(
                (onReply, onFailure) => (reply, fail) = (onReply, onFailure),
                value => log.Add($"reply {value}"),
                () => log.Add("failed")
            );
        cover.IsShown.ShouldBeTrue();

        Action end = ending switch
        {
            "reply" => () => reply(7),
            "failure" => fail,
            "logout" => shell.Player.LogOut,
            "silence" => WaitForTimeout,
            _ => () => shell.Open<OtherPage>(),
        };
        end();
        cover.IsShown.ShouldBeFalse();
        reply(8);
        fail();

        string.Join(", ", log).ShouldBe(expected);
    }

    [Theory]
    [InlineData("logout", "")]
    [InlineData("silence", "reply -1")]
    public void ACallThatReportsNoFailureCountsAsRefusedWithoutAReply(string ending, string expected)
    {
        shell.Player.LogIn();
        shell.Open<Page>().WhileActive.CallUnderCover<int>(static _ => { }, value => log.Add($"reply {value}"), refusal: -1);

        if (ending == "logout")
            shell.Player.LogOut();
        else
            WaitForTimeout();

        shell.UI.TranslucentLoadingScreen.IsShown.ShouldBeFalse();
        string.Join(", ", log).ShouldBe(expected);
    }

    [Fact]
    public void FollowingThePlayerBindsAtEachLoginUntilTheScreenHides()
    {
        shell.Player.LogIn();
        shell
            .Open<Page>()
            .WhileActive.FollowPlayer<OnlineUserClient>(
                (_, untilLogout) => untilLogout.Subscribe(() => log.Add("on"), () => log.Add("off"))
            );

        shell.Player.LogOut();
        shell.Player.LogIn();
        shell.Open<OtherPage>();
        shell.Player.LogOut();
        shell.Player.LogIn();

        log.ShouldBe(["on", "off", "on", "off"]);
    }

    public void Dispose() => shell.Dispose();

    private void WaitForTimeout()
    {
        shell.Cluster.Advance(Subscriptions.ReplyTimeoutSeconds - 1);
        shell.UI.TranslucentLoadingScreen.IsShown.ShouldBeTrue();
        shell.Cluster.Advance(seconds: 2);
    }

    public sealed class Page : ClientUIScreen;

    public sealed class OtherPage : ClientUIScreen;
}
