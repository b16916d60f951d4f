using System.Globalization;
using CardData;

/// <summary>Shows a player's level in an order and the progress towards the next.</summary>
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
