using CardData;

/// <summary>Shows an element's icon on the image of the same object.</summary>
public sealed class UIElementIcon : Component
{
    public Element m_element;

    public void SetIcon() => Object.Get<Image>()?.Sprite = UIHelpers.GetElementIcon(m_element);

    protected override void OnCreated() => SetIcon();
}
