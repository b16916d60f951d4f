/// <summary>The plain information popup, in golden light.</summary>
public sealed class ClientInfoPopupOverlayB : ClientInfoPopupOverlay, IRegisteredUI
{
    protected override Color LightColor => Color32.Parse("#C87828");

    public SceneObject Build() => BuildPopup(hasLaurel: false);
}
