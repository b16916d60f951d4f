using System.Numerics;

/// <summary>Scales a card to the width of its rectangle.</summary>
public sealed class UICardScaleCard : Component, ISizeListener
{
    public int m_CardBaseWidth = 256;
    public required SceneObject m_ScaleNode;
    public required SceneObject m_TradingCard;

    public void ChangeCardScale() => m_TradingCard.Placement.LocalScale = new Vector3(m_ScaleNode.Rect.Width / m_CardBaseWidth);

    public void OnSizeChanged() => ChangeCardScale();

    protected override void OnEnabled() => ChangeCardScale();
}
