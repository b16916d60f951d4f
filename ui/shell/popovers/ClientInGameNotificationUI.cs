/// <summary>Shows popovers during a match, where there is no top bar to host them.</summary>
public sealed class ClientInGameNotificationUI : ClientUIOverlay, IRegisteredUI
{
    private readonly ClientPopoverUI popoverPanel = new();

    public override bool VisibleInGame => true;

    public override bool VisibleOnFrontendByDefault => false;

    public override string SortingLayer => UILayers.TopBar;

    public SceneObject Build() => popoverPanel.Build();

    /// <summary>Returns false if the panel refuses the content, which the caller must then destroy.</summary>
    public bool ShowPopover(ClientPopoverContent content)
    {
        content.DismissEvent += DismissPopover;
        return popoverPanel.Show(content);
    }

    public void DismissPopover(Action? onComplete) => popoverPanel.Hide(onComplete);
}
