/// <summary>Leaves a match, and shows what it has earned.</summary>
public sealed class ClientEndMatchOverlayUI : ClientUIOverlay
{
    public override bool VisibleInGame => false;

    public override bool VisibleOnFrontendByDefault => false;

    public static void LeaveActiveMatchAndShowUI() => ClientUI.Instance.ReturnToFrontEnd();

    public static void ForfeitMatchAndShowEndMatchUI(string lobbyId, bool showRematchOptions) => ClientUI.Instance.ReturnToFrontEnd();
}
