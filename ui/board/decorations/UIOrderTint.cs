using CardData;

/// <summary>Gives graphics the colour of an order.</summary>
public sealed class UIOrderTint : Component
{
    public Graphic[] m_ImagesToTint = [];

    private Order m_Order;

    public Order order
    {
        get => m_Order;
        set
        {
            if (m_Order == value)
                return;
            m_Order = value;
            SetTints();
        }
    }

    public void SetTints()
    {
        foreach (var graphic in m_ImagesToTint)
            graphic.Color = m_Order.Colour();
    }

    protected override void OnEnabled() => SetTints();
}
