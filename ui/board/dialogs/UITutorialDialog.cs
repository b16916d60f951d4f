/// <summary>The panels of the tutorials. Only declared: it shows nothing yet and reports each panel as closed at once.</summary>
public sealed class UITutorialDialog() : BoardDialog(UIDialogManager.DialogFlag.TutorialDialog)
{
    public void OpenDialog(int step, string text, TutorialLocation location, Action? onClose) => onClose?.Invoke();

    public void OpenDialogV2(int step, string header, string body, string? footer, TutorialLocation location, Action? onClose) =>
        onClose?.Invoke();

    public void OpenDialogV3(int step, int cardID, string header, string body, string? footer, Action? onClose) => onClose?.Invoke();

    public void OpenDialogV4(int step, int cardID, string header, string body, string? footer, Action? onClose) => onClose?.Invoke();

    public void OpenDialogV5(int step, string header, string body, string? footer, Action? onClose) => onClose?.Invoke();

    public void ExitTutorialStage() => CloseDialog();

    protected override SceneObject[] BuildContent() => [];
}
