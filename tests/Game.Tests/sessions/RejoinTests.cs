using Tarvel.Infrastructure;
using static LoginResultCode;

/// <summary>Sessions that outlast their connection.</summary>
public sealed class RejoinTests : SessionTest
{
    private readonly LoginMessage login;

    public RejoinTests()
        : base(usesBackend: true)
    {
        Handler.disableDelayedSessionEnding = false;
        login = Ada.CreateLoginMessage();
        Secrets.Add(login.AccessKey);
        Ada.SendLogin(login).ShouldBe(SUCCEEDED);
        SetCount(1);
    }

    [Fact]
    public void ARejoinCarriesStateNameAndAccountAndTheSessionNoLongerExpires()
    {
        Ada.TakeName("Ada");
        Disconnect();
        Cluster.Advance(SessionTable.SESSION_INACTIVITY_TIMEOUT - 2);
        Ada.SendLogin(Ada.CreateLoginMessage()).ShouldBe(FAILED_PROFILE_ALREADY_LOCKED);

        Ada.SendLogin(login).ShouldBe(SUCCEEDED);
        Cluster.Advance(2 * SessionTable.SESSION_INACTIVITY_TIMEOUT);

        Ada.Half<LedgerClient>().Count.ShouldBe(1);
        Ada.User.DisplayName.ShouldBe(new DisplayName("Ada", 1));
        Ada.ServerHalf<SessionComponent>().parentId.ShouldBe(ProfileId.ForAccount($"Account_{login.DeviceId}"));
        Cluster.Errors.ShouldBeEmpty();
    }

    [Fact]
    public void ASessionThatHasBegunToUnlockCannotBeRejoined()
    {
        Disconnect();
        Cluster.Advance(SessionTable.SESSION_INACTIVITY_TIMEOUT - 1);
        Cluster.Backend!.IsFrozen = true;
        Cluster.Advance(seconds: 2);

        Ada.SendLogin(login).ShouldBe(FAILED_INVALID_ACCESS_TOKEN);

        Cluster.Backend.IsFrozen = false;
        ShouldHoldNothing();
        StoredCount().ShouldBe(1);
    }

    [Fact]
    public void ASlowLogoutLosesNothingToARejoinAndDoesNotEndItsSession()
    {
        Handler.disableDelayedSessionEnding = true;
        Action? finishLogout = null;
        Ada.DoOnServer<SessionComponent>(session => session.RegisterCanEndSessionHandler(done => finishLogout = done));
        Disconnect();

        Ada.SendLogin(login).ShouldBe(SUCCEEDED);
        finishLogout!();
        Cluster.Advance(seconds: 2);

        Ada.Half<LedgerClient>().Count.ShouldBe(1);
        Sessions.TotalSessions.ShouldBe(1);
    }

    [Fact]
    public void AFailedRejoinSavesWhatTheSessionHeldBefore()
    {
        Disconnect();
        Server.World.Get<Ledger>().ImportFails = true;

        Ada.SendLogin(login).ShouldBe(FAILED_SESSION_REJOIN);

        ShouldHoldNothing();
        StoredCount().ShouldBe(1);
    }

    [Fact]
    public void AShutdownEndsSessionsAtOnce()
    {
        var start = Cluster.UtcNow;

        Server.Stop();

        (Cluster.UtcNow - start).TotalSeconds.ShouldBeLessThan(1);
        StoredCount().ShouldBe(1);
        HeldLocks.ShouldBe(0);
    }

    [Fact]
    public void AShutdownSpreadsManyLogoutsOverFrames()
    {
        StartClient(Server).LogIn();
        StartClient(Server).LogIn();
        var shutdown = Server.Get(static () => ServerShutdown.Instance);
        shutdown.MaxDisconnectsPerFrame = 1;
        int? sessionsAfterDisconnecting = null;
        shutdown.OnAfterDisconnectedPlayers += () => sessionsAfterDisconnecting = Sessions.TotalSessions;

        Server.Do(() => shutdown.RequestShutdown());
        Cluster.Step();
        Sessions.TotalSessions.ShouldBe(2);
        Cluster.StepUntil(() => !Server.IsRunning);

        sessionsAfterDisconnecting.ShouldBe(0);
        StoredCount().ShouldBe(1);
        HeldLocks.ShouldBe(0);
    }
}
