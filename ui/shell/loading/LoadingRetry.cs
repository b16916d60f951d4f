/// <summary>The button on the opaque cover that starts a failed update check again.</summary>
public sealed class LoadingRetry : Component
{
    private SceneObject retryButton = null!;

    public SceneObject Build()
    {
        retryButton = Kit.Button("Retry", Rects.At(0.5f, 0, 220, 64, y: 108), new Button { OnClick = OnRetryButton }, ButtonStyle.Gold);
        Disable();
        return retryButton;
    }

    public void Enable() => retryButton.IsActive = true;

    public void Disable() => retryButton.IsActive = false;

    public void OnRetryButton()
    {
        VexilFS.Instance.Reset();
        Disable();
    }
}
