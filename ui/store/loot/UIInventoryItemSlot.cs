using Tarvel.Infrastructure;
using static Engine.UI.Rects;

/// <summary>One kind of unopened pack or chest, on a plinth.</summary>
public sealed class UIInventoryItemSlot(CurrencyAsset currency) : Component
{
    /// <summary>Four fit into the narrowest window, and the edge of the fifth shows that there are more.</summary>
    public const float Width = 260;

    private readonly Button button = new();
    private readonly Label count = new();

    public CurrencyAsset currencyType => currency;

    public SceneObject Build()
    {
        var isChest = currency is LootChest;
        var picture = Kit.Icon(currency.icon, isChest ? Center(240, 240, y: 10) : Center(214, 300, y: 55));
        var body = new SceneObject("Body")
        {
            Rect = Fill(),
            Children =
            [
                Kit.Glow(Center(460, 560, y: 50), PayoutEffects.Amber with { A = 0.55f }),
                Shades.Rays(Center(520, 520, y: 50), PayoutEffects.Amber with { A = 0.6f }),
                Kit.Icon("plinth", Center(256, 82, y: -120)),
                Shades.Spot(Center(380, 130, y: -206), alpha: 0.8f),
                picture,
                Kit.Count(Center(84, 38, y: -150), count),
                Kit.Title(currency.frontFacingName, Center(Width - 20, 40, y: -202), 28),
            ],
        };
        var slot = Kit.Pressable(currency.frontFacingName, At(0, 0.5f, Width, 480), button, body);
        slot.Get<PointerResponse>()!.HoverScale = 1.04f;
        slot.Add(this);
        return slot;
    }

    public void ShowCount(int credit) => count.Text = $"x {credit}";

    public void AddOnClickHandler(Action<CurrencyAsset> onClicked) => button.Clicked += () => onClicked(currencyType);
}
