// Forwards the tutorial dialogs to UIManager.
public abstract partial class UICombatBoard
{
    public override void ShowTutorialDialog1(int step, int assetID, string header, string body, string? footer, Action? reply) =>
        UIManager.ShowTutorialOverlay1(step, assetID, header, body, footer, reply);

    public override void ShowTutorialDialog2(int step, int assetID, string header, string body, string? footer, Action? reply) =>
        UIManager.ShowTutorialOverlay2(step, assetID, header, body, footer, reply);

    public override void ShowTutorialDialog3(
        int step,
        string header,
        string body,
        string? footer,
        TutorialLocation location,
        Action? reply
    ) => UIManager.ShowTutorialInstruction(step, header, body, footer, location, reply);

    public override void ShowTutorialDialog4(int step, string header, string body, string? footer, Action? reply) =>
        UIManager.ShowTutorialResponse(step, header, body, footer, reply);

    public override void ShowTutorialDialog(int step, string text, TutorialLocation location, Action? reply) =>
        UIManager.ShowTutorialDialog(step, text, location, reply);

    public override void HideTutorialDialog() => UIManager.HideTutorialDialog();
}
