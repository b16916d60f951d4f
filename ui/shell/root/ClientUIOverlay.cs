/// <summary>Something that lies above the screens or the match, and can stay while they change.</summary>
public abstract class ClientUIOverlay : ClientUIElement
{
    private Action? onHidden;

    public abstract bool VisibleInGame { get; }

    /// <summary>A screen overrides this with a <see cref="ClientUIOverlayAttribute"/>.</summary>
    public abstract bool VisibleOnFrontendByDefault { get; }

    /// <summary>One of <see cref="UILayers"/>. Within a layer, the overlay that was shown last is in front.</summary>
    public virtual string SortingLayer => UILayers.Overlay;

    public void Show()
    {
        EnsureBuilt();
        Object.MoveToLast();
        Object.IsActive = true;
    }

    public void Hide()
    {
        Object.IsActive = false;
        var callbacks = onHidden;
        onHidden = null;
        callbacks?.Invoke();
    }

    /// <summary>Calls back once the overlay is hidden, which may be now.</summary>
    public void WhenHidden(Action callback)
    {
        if (Object.IsActiveInScene)
            onHidden += callback;
        else
            callback();
    }
}
