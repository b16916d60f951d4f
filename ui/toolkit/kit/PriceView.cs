using System.Globalization;
using System.Numerics;

/// <summary>The contents of a <see cref="Kit.Price"/>.</summary>
public sealed class PriceView : Component
{
    private const float Gap = 6;

    public Image Icon { get; init; } = new();

    public Label Amount { get; init; } = new();

    public Label FormerAmount { get; init; } = new();

    /// <summary>Of the icon and the amounts together, in layout units.</summary>
    public float Width =>
        Icon.Rect.Width + Gap + Amount.PreferredWidth + (FormerAmount.Text.Length > 0 ? FormerAmount.PreferredWidth + Gap : 0);

    /// <param name="currency">The icon of the currency.</param>
    /// <param name="isAffordable">False shows the amount in red.</param>
    /// <param name="formerAmount">The price before an offer, shown struck through.</param>
    public void Show(Sprite currency, int amount, bool isAffordable = true, int? formerAmount = null)
    {
        Icon.Sprite = currency;
        Amount.Text = amount.ToString(CultureInfo.InvariantCulture);
        Amount.Color = isAffordable ? Palette.Cream : Palette.Warning;
        var former = formerAmount?.ToString(CultureInfo.InvariantCulture) ?? "";
        FormerAmount.Text = former.StrikeThrough();
        if (IsLive)
            Arrange();
    }

    protected override void OnEnabled() => Arrange();

    private void Arrange()
    {
        Icon.IsEnabled = Icon.Sprite is not null;
        Amount.Rect.Width = Amount.PreferredWidth;
        FormerAmount.Rect.Width = FormerAmount.PreferredWidth;
        var x = -Width / 2;
        foreach (var rect in (ReadOnlySpan<RectPlacement>)[Icon.Rect, FormerAmount.Rect, Amount.Rect])
        {
            if (rect == FormerAmount.Rect && FormerAmount.Text.Length == 0)
                continue;
            rect.AnchoredPosition = new Vector2(x + rect.Width / 2, 0);
            x += rect.Width + Gap;
        }
    }
}
