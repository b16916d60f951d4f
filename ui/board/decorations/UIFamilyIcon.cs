using CardData;

/// <summary>Shows a family's icon on the image of the same object.</summary>
public sealed class UIFamilyIcon : Component
{
    public CardFamily m_family;

    public void SetIcon() => Object.Get<Image>()?.Sprite = UIHelpers.GetFamilyIcon(m_family);

    protected override void OnCreated() => SetIcon();
}
