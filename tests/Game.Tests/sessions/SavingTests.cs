using Newtonsoft.Json.Linq;
using Tarvel.Infrastructure;

public abstract class SavingTests(bool usesBackend) : SessionTest(usesBackend)
{
    private string RescueFolder => Path.Combine(Server.World.Application.PersistentFolder!, "rescue");

    [Fact]
    public void ARequestedSaveIsWrittenWithinASecondAndAnyOtherChangeWithinMinutes()
    {
        Ada.LogIn();

        SaveCount(1);
        Cluster.Advance(seconds: 1);
        StoredCount().ShouldBe(1);

        SetCount(2);
        Cluster.Advance(SessionTable.AutosaveSeconds - 5);
        StoredCount().ShouldBe(1);
        Cluster.Advance(seconds: 6);
        StoredCount().ShouldBe(2);
        Cluster.Errors.ShouldBeEmpty();
    }

    [Fact]
    public void AnExportThatThrowsCostsOnlyItsOwnBlock()
    {
        Ada.LogIn();
        SetCount(3);
        Server.World.Get<Ledger>().ExportFails = true;

        Ada.LogOut();

        StoredCount("Ledger").ShouldBeNull();
        StoredCount("LedgerCopy").ShouldBe(3);
        Cluster.Errors.ShouldContain(error => error.EndsWith("failed at block Ledger"));
        ShouldHoldNothing();
    }

    [Fact]
    public void AFinalSaveThatFailsKeepsTheLocksUntilItSucceeds()
    {
        Ada.LogIn();
        SetCount(4);
        var heldLocks = HeldLocks;
        SetDiskFull(true);

        Disconnect();
        if (Cluster.Backend is not null)
            Ada.TryLogIn().ShouldBe(LoginResultCode.FAILED_PROFILE_ALREADY_LOCKED);
        Cluster.Advance(seconds: 20);
        HeldLocks.ShouldBe(heldLocks);
        StoredCount().ShouldBeNull();
        Cluster.LogLines.ShouldNotContain(line => line.Contains("Success: True"));
        Cluster.Errors.Count(static error => error.Contains("progress cannot be saved")).ShouldBe(1, "The operator is warned once");
        Cluster.Errors.Count.ShouldBe(2, "Errors of every attempt would hide that warning");
        ReadAdminPage("/sessions/status").ShouldContain("\"isSaveFailing\": true");

        SetDiskFull(false);
        ShouldHoldNothing();
        Sessions.IsSaveFailing.ShouldBeFalse();
        Ada.LogIn().Half<LedgerClient>().Count.ShouldBe(4);
        Directory.Exists(RescueFolder).ShouldBeFalse();
    }

    [Fact]
    public void AShutdownWaitsForASaveThatNeverSucceedsAndLeavesARescueFile()
    {
        Ada.LogIn();
        SetCount(5);
        SetDiskFull(true);
        var start = Cluster.UtcNow;

        Server.Stop();

        (Cluster.UtcNow - start).TotalSeconds.ShouldBeInRange(SessionTable.FinalSaveSeconds, SessionTable.FinalSaveSeconds + 5);
        var rescued = JObject.Parse(File.ReadAllText(Directory.GetFiles(RescueFolder).Single()));
        ((string?)rescued["profileId"]).ShouldBe(AdaId.entryId);
        ((int?)rescued.SelectToken("blocks.Ledger.data.count")).ShouldBe(5);
        Cluster.Errors.ShouldContain(error => error.Contains("could not be saved"));
        if (Cluster.Backend is not null)
            HeldLocks.ShouldBe(0);
    }

    [Fact]
    public void TheFinalSaveWaitsForCanEndHandlersAndSeesWhatTheyChange()
    {
        var ledger = Ada.LogIn().ServerHalf<LedgerServer>();
        Action? finish = null;
        Ada.DoOnServer<SessionComponent>(session =>
        {
            session.RegisterCanEndSessionHandler(static _ => throw new InvalidOperationException("A broken handler"));
            session.RegisterCanEndSessionHandler(done => finish = done);
        });

        Disconnect();
        Cluster.Advance(seconds: 2);
        ledger.Count = 6;
        finish!();

        ShouldHoldNothing();
        StoredCount().ShouldBe(6);
    }

    [Fact]
    public void TheAdminPagesShowASessionWithoutItsKeys()
    {
        var login = Ada.CreateLoginMessage();
        Ada.SendLogin(login);
        Secrets.Add(login.AccessKey);
        Secrets.Add(Ada.ServerHalf<SessionComponent>().writeKey!);

        string[] pages = [ReadAdminPage("/sessions/status"), ReadAdminPage("/lock-manager/status")];

        pages[0].ShouldContain(login.DeviceId);
        JArray.Parse(pages[1]).Count.ShouldBe(Cluster.Backend is null ? 0 : HeldLocks);
        Secrets.FindLeaks(pages).ShouldBeEmpty();
    }

    private string ReadAdminPage(string path) => System.Text.Encoding.UTF8.GetString(Server.GetAdminPage(path).Content);

    public sealed class WithMocks() : SavingTests(usesBackend: false)
    {
        [Fact]
        public void OnAFullDiskPlayersCanLeaveAndReturnWithoutLosingAnything()
        {
            Ada.LogIn();
            SetDiskFull(true);
            SetCount(4);
            Disconnect();
            Cluster.Advance(SessionTable.FinalSaveSeconds * 3);

            Server.World.Get<Ledger>().ImportFails = true;
            Ada.TryLogIn().ShouldBe(LoginResultCode.FAILED_PROFILE_LOAD);
            Server.World.Get<Ledger>().ImportFails = false;
            Ada.LogIn().Half<LedgerClient>().Count.ShouldBe(4);
            SetCount(5);
            Disconnect();
            Cluster.Advance(SessionTable.FinalSaveSeconds * 3);
            StoredCount().ShouldBeNull();

            SetDiskFull(false);
            ShouldHoldNothing();
            StoredCount().ShouldBe(5);
            Cluster.LogLines.ShouldContain(line => line.Contains("progress is saved again"));
            Cluster.Errors.ShouldNotContain(error => error.Contains("could not be saved"));
        }
    }

    public sealed class WithBackend() : SavingTests(usesBackend: true);
}
