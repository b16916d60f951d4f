using System.Globalization;
using CardData;

/// <summary>How far a player has come with an order.</summary>
public sealed class UILevelSlider : Component
{
    /// <summary>For the screen that fills the bar.</summary>
    public Order order;

    public required Slider xpSlider;
    public required Label xpText;
    public required Label levelText;

    public void Set(XPLevel xpLevel, XPCurve xpCurve)
    {
        xpSlider.Show(xpLevel, xpCurve);
        xpText.Text = $"{xpLevel.overflowXP}/{xpCurve.GetXPRangeForLevel(xpLevel.level)}";
        levelText.Text = xpLevel.level.ToString(CultureInfo.InvariantCulture);
    }
}

/// <summary>How far a card has come.</summary>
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

file static class LevelOnSlider
{
    public static void Show(this Slider slider, XPLevel level, XPCurve curve) =>
        slider.Value = level.overflowXP * slider.Maximum / curve.GetXPRangeForLevel(level.level);
}
