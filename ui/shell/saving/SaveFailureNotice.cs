using Tarvel.Infrastructure;

/// <summary>
/// Tells a player whose server is in the same process that it cannot save: when that begins, and again on quitting, which waits for
/// the last save.
/// </summary>
public sealed class SaveFailureNotice : ClientUIController
{
    private const string Title = "Your progress cannot be saved";

    private bool wasFailing;
    private DialogFrame? quitDialog;

    private static bool IsSaveFailing => SessionTable.IsInstantiated && SessionTable.Instance.IsSaveFailing;

    private string? Folder => World.Application.PersistentFolder;

    protected override void OnUpdate()
    {
        var isFailing = IsSaveFailing;
        if (isFailing && World.Application.IsQuitting)
            quitDialog ??= ShowOnQuitting();
        else if (isFailing && !wasFailing)
            ShowWhilePlaying();
        wasFailing = isFailing;
    }

    private void ShowWhilePlaying() =>
        PopupDialog.ShowDialogOneButton(
            Title,
            $"Is the disk full? Make some space for this folder:\n{RichText.Escape(Folder ?? "")}\n\nEverything is then saved by itself. Until then, do not quit.",
            "OK"
        );

    /// <summary>Not one of the queued dialogs: another one may be open, and this cannot wait.</summary>
    private DialogFrame ShowOnQuitting() =>
        DialogFrame.ShowMessage(
            Title,
            $"Make some space for this folder within a minute:\n{Folder}\n\nThe game then saves and closes by itself.",
            DialogButton.Destructive("Quit without saving", SessionTable.Instance.StopRepeatingFinalSaves)
        );
}
