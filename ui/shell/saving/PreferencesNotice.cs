/// <summary>Tells a player at the start that the settings could not be read, because the key to their account is among them.</summary>
public sealed class PreferencesNotice : ClientUIController
{
    protected override void OnStarted()
    {
        var preferences = World.Application.Preferences;
        if (preferences.DamagedFile is { } damagedFile)
            Show(
                "Your settings were damaged",
                "The key to your account was among them, so you start with a new account. The old file is kept:",
                damagedFile
            );
        else if (preferences.UnreadableFile is { } unreadableFile)
            Show(
                "Your settings cannot be read",
                "The key to your account is among them, so you now play on a new account, which ends when you quit. Make this file readable, and start again:",
                unreadableFile
            );
    }

    private static void Show(string title, string explanation, string path) =>
        PopupDialog.ShowDialogOneButton(title, $"{explanation}\n\n{RichText.Escape(path)}", "OK");
}
