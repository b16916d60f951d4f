/// <summary>Keeps its object on the centre of another rectangle, wherever that moves.</summary>
public sealed class UIAnchoredSprite : Component
{
    public bool m_AutoResize;
    public bool m_AutoRotate;

    private RectPlacement? m_AnchorObj;

    public RectPlacement? Anchor => m_AnchorObj;

    public void SetAnchor(RectPlacement? rect)
    {
        m_AnchorObj = rect;
        UpdatePosition();
    }

    public void UpdatePosition()
    {
        if (m_AnchorObj is null || !HasObject)
            return;

        this.Rect.Position = m_AnchorObj.Center;
        if (m_AutoResize)
            this.Rect.Size = m_AnchorObj.Size;
        if (m_AutoRotate)
            this.Rect.Rotation = m_AnchorObj.Rotation;
    }

    protected override void OnEnabled() => UpdatePosition();

    protected override void OnLateUpdate() => UpdatePosition();
}
