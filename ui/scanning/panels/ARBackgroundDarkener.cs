/// <summary>Darkens the camera's picture while a status screen lies on it, and offers the way back to scanning.</summary>
public sealed class ARBackgroundDarkener : Component
{
    /// <summary>In seconds of real time.</summary>
    private const float CrossFadeSeconds = 0.2f;

    private readonly CanvasGroup group = new() { Alpha = 0, BlocksPointer = false };

    public bool IsShown { get; private set; }

    public SceneObject Build()
    {
        var shade = new SceneObject("Shade") { Components = [new Image { Color = ((Color)Palette.Scrim) with { A = 0.82f } }] };
        var returnButton = Kit.Button(
            "Camera",
            Rects.At(1, 1, 142, 40, x: -740, y: -13),
            new Button { OnClick = ClientARCameraUI.ReturnToAR },
            icon: "scan"
        );
        var aboveTopBar = UIRoot.OnLayer(UILayers.TopBar, order: 1, returnButton);

        var overlay = UIRoot.Canvas("Camera darkener", UILayers.Backdrop, shade, aboveTopBar);
        overlay.IsActive = false;
        overlay.Add(group);
        overlay.Add(this);
        return overlay;
    }

    public void Show()
    {
        SetShown(true);
        Object.IsActive = true;
    }

    public void Hide() => SetShown(false);

    public void HideImmediately()
    {
        Hide();
        group.Alpha = 0;
        Object.IsActive = false;
    }

    protected override void OnUpdate()
    {
        var change = Clock.UnscaledStep / CrossFadeSeconds;
        group.Alpha = Math.Clamp(group.Alpha + (IsShown ? change : -change), 0, 1);
        if (!IsShown && group.Alpha == 0)
            Object.IsActive = false;
    }

    private void SetShown(bool isShown)
    {
        IsShown = isShown;
        group.BlocksPointer = isShown;
    }
}
