/// <summary>Shows or hides an overlay on a screen, whatever its <see cref="ClientUIOverlay.VisibleOnFrontendByDefault"/> says.</summary>
[AttributeUsage(AttributeTargets.Class, AllowMultiple = true)]
public sealed class ClientUIOverlayAttribute(Type overlayType, bool show) : Attribute
{
    public Type OverlayType => overlayType;

    public bool Show => show;
}
