/// <summary>Shows a card's level and its progress towards the next.</summary>
public sealed class UICardLevelSlider : Component
{
    public required Slider xpSlider;
    public required Label levelText;
    public required Image cardImage;

    public void Set(Sprite cardSprite, XPLevel xpLevel, XPCurve xpCurve)
    {
        cardImage.Sprite = cardSprite;
        xpSlider.Show(xpLevel, xpCurve);
        levelText.Text = $"Lvl. {xpLevel.level}";
    }
}
