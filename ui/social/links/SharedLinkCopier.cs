/// <summary>Stands in for the share sheet that a desktop lacks: it copies a shared link, and says how a friend opens it.</summary>
public sealed class SharedLinkCopier : ClientUIController
{
    protected override void OnStarted()
    {
        var device = DevicePlatform.Current;
        this.WhileAlive.Subscribe(() => device.LinkShared += Copy, () => device.LinkShared -= Copy);
    }

    private void Copy(string title, string explanation, string url)
    {
        if (SoloPlay.IsActive)
        {
            PopupDialog.ShowDialogOneButton(title, $"You play alone, so nobody can open your link.\n\n{SoloPlay.HowFriendsMeet}", "OK");
            return;
        }
        World.Get<Platform>().ClipboardText = url;
        const string body =
            "The link is on your clipboard. Send it to a friend on this server, who opens it with:\n"
            + "<b><color=#F6CC62>./play 'LINK'</color></b>";
        PopupDialog.ShowDialogOneButton(title, body, "OK");
    }
}
