public sealed class InfoPopupTests : IDisposable
{
    private readonly TestShell shell = new TestShell().StartAtMainMenu();
    private int buttonPresses;

    public InfoPopupTests() =>
        ClientInfoPopupOverlay.RunPopupSequence<ClientInfoPopupOverlayA>(
            "Title",
            "Body",
            "Footer",
            sprite: null,
            "Go There",
            () => buttonPresses++
        );

    [Theory]
    [InlineData(Key.Escape, 0)]
    [InlineData(Key.Return, 1)]
    [InlineData(Key.KeypadEnter, 1)]
    public void AKeyEndsAPopupOnceThePlayerSeesIt(Key key, int expectedPresses)
    {
        shell.WaitUntil(() => shell.Shows("Go There"));
        shell.Type(key);
        shell.Wait(1);

        var cover = shell.Player.Get(static () => ClientUI.Instance.TranslucentLoadingScreen.Show());
        shell.Wait(1);
        shell.Type(key);
        shell.Wait(1);
        shell.UI.SequenceIsRunning.ShouldBeTrue("it was covered");
        buttonPresses.ShouldBe(0);

        shell.UI.TranslucentLoadingScreen.Hide(cover);
        shell.Wait(1);
        shell.Type(key);
        shell.WaitUntil(() => !shell.UI.SequenceIsRunning);
        buttonPresses.ShouldBe(expectedPresses);
    }

    public void Dispose() => shell.Dispose();
}
