using Tarvel.Infrastructure;

/// <summary>A player alone: server and client are in one world, as with <c>./play</c>.</summary>
public class SaveFailureNoticeTests
{
    private const string Title = "Your progress cannot be saved";

    [Fact]
    public void APlayerAloneIsToldThatNothingIsSavedAndAgainOnQuitting()
    {
        using var shell = new TestShell(TestShell.HostOwnServer) { FailsOnErrors = false }.StartAtMainMenu();
        var folder = shell.World.Application.PersistentFolder!;

        SetDiskFull(true);
        AddDecks(count: 200);
        shell.WaitForDialog(Title);
        shell.Dialog.Body.ShouldContain(folder);
        shell.Press("OK");
        shell.Wait(5);
        shell.Dialog.IsShown.ShouldBeFalse("Nothing new has happened");

        SetDiskFull(false);
        shell.WaitUntil(static () => !SessionTable.Instance.IsSaveFailing);
        SetDiskFull(true);
        AddDecks(count: 200);
        shell.WaitForDialog(Title);

        var start = shell.Cluster.UtcNow;
        shell.World.Application.Quit();
        shell.Wait(5);
        shell.Shows("Reconnect").ShouldBeFalse("The server is shut down on purpose");
        shell.Press("Quit without saving");
        shell.Cluster.StepUntil(() => !shell.Player.IsRunning);
        (shell.Cluster.UtcNow - start).TotalSeconds.ShouldBeLessThan(15);
    }

    private static void SetDiskFull(bool isFull)
    {
        DocStoreProfileService.TryGetProfileDb(out var database).ShouldBeTrue();
        database!.SimulateFullDisk(isFull);
    }

    private static void AddDecks(int count)
    {
        var decks = World.Current.FindAll<DeckListServer>().Single();
        for (var i = 0; i < count; i++)
            decks.SubmitGrantedDeck(new UserDeck($"{Guid.NewGuid()}", "Filler", shareCode: null), static _ => { });
    }
}
