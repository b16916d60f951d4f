using static PopupDialog;

public sealed class PopupDialogTests : IDisposable
{
    private readonly TestShell shell = new TestShell().Start([]);

    [Fact]
    public void ADialogAskedForByAnAnswerWaitsBehindThoseAlreadyQueued()
    {
        ShowDialogOneButton("First", "", "OK", () => ShowDialogOneButton("Third", "", "OK"));
        ShowDialogOneButton("Second", "", "OK");

        foreach (var title in (string[])["First", "Second", "Third"])
        {
            shell.Dialog.Title.ShouldBe(title);
            shell.Press("OK");
        }
        shell.Dialog.IsShown.ShouldBeFalse();
    }

    [Theory]
    [InlineData("Cancel", Key.Escape, DialogResponse.Option1)]
    [InlineData("Forfeit", Key.Escape, null)]
    [InlineData("Forfeit", Key.Return, DialogResponse.Option2)]
    public void KeysNeverPressADestructiveButton(string negativeText, Key key, DialogResponse? expected)
    {
        DialogResponse? answer = null;
        ShowDialog(
            "Title",
            "",
            [new(negativeText, DialogButtonTone.Negative), new("Go", DialogButtonTone.Positive)],
            response => answer = response
        );
        shell.WaitForDialog("Title");

        shell.Type(key);

        answer.ShouldBe(expected);
    }

    [Fact]
    public void ReturnAnswersAnInputDialogWithItsText()
    {
        (DialogResponse, string)? answer = null;
        ButtonConfig[] buttons = [new("Link", DialogButtonTone.Positive), new("Cancel", DialogButtonTone.Negative)];
        ShowInputDialog("Code", "", buttons, new InputConfig { CharacterLimit = 4 }, (response, text) => answer = (response, text));
        ShowDialogOneButton("Next", "", "OK");
        shell.WaitForDialog("Code");

        shell.Type("abcdef");
        shell.Type(Key.Return);

        answer.ShouldBe((DialogResponse.Option1, "abcd"));
        shell.Dialog.IsShown.ShouldBeTrue();
    }

    public void Dispose() => shell.Dispose();
}
