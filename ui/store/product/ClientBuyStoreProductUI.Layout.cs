using System.Numerics;
using static Engine.UI.Rects;

/// <content>The layout, and showing the quantity with its totals.</content>
public sealed partial class ClientBuyStoreProductUI
{
    private const float PanelWidth = 516;
    private const float SeparatorWidth = 44;

    private readonly StoreItemUI _item = new();
    private readonly Label outOfStockText = new();
    private readonly Label _description = new() { Balances = true };
    private readonly Label _quantityText = new() { Wraps = false };
    private readonly PressAndHoldButton _minusButton = new();
    private readonly PressAndHoldButton _plusButton = new();
    private readonly Button _packContentsButton = new();
    private StoreItemTotalCostUI[] _priceSlots = [];
    private SceneObject _quantityPanel = null!;
    private SceneObject _pricePanel = null!;
    private SceneObject _outOfStockPanel = null!;
    private SceneObject heading = null!;

    public SceneObject Build()
    {
        _minusButton.OnClick = OnMinusClicked;
        _plusButton.OnClick = OnPlusClicked;
        _packContentsButton.OnClick = OnPackContentsClicked;

        _quantityPanel = new("Quantity")
        {
            Rect = FromTopLeft(818, 364, 296, 64),
            Children =
            [
                QuantityButton("Fewer", "minus", Left(64), _minusButton),
                Kit.Plate("field", Center(140, 60), Kit.Title(_quantityText, Fill(8, 0, 8, 4), 40)),
                QuantityButton("More", "add", Right(64), _plusButton),
            ],
        };
        _priceSlots = [.. StoreItemUI.SupportedCurrencies.Select(static _ => new StoreItemTotalCostUI())];
        _pricePanel = Kit.Row(Center(0, 204, x: 326, y: -194), SeparatorWidth, [.. _priceSlots.Select(static slot => slot.Build())]);
        foreach (var slot in _pricePanel.Children.Skip(1))
            slot.Add(Kit.Text("or", At(0, 0.5f, SeparatorWidth, 40, x: -SeparatorWidth), 20, Palette.Quiet));
        _outOfStockPanel = Kit.Tag(outOfStockText, FromTopLeft(826, 470, 280, 68));
        heading = Kit.Gilt(new Label("Always in stock"), FromTopLeft(720, 124, 492, 48), 26);

        return ScreenFrame.Create(
            "Product",
            "quiet",
            Kit.Glow(FromTopLeft(-160, -150, 1000, 1000), Color32.Parse("#7848D8C0")),
            Shades.Rays(FromTopLeft(-210, -210, 1100, 1100), Color32.Parse("#A078F090")),
            Kit.OrnatePanel(FromTopLeft(673, 89, 586, 606), crest: null, scale: 0.8f),
            _item.BuildHeader(),
            heading,
            Kit.Rule(FromTopLeft(706, 182, 520, 1)),
            Kit.Text(_description, FromTopLeft(720, 192, 492, 80), 22),
            Kit.Button("Pack contents", FromTopLeft(836, 278, 260, 52), _packContentsButton, size: 21),
            Kit.Rule(FromTopLeft(706, 342, 520, 1)),
            _quantityPanel,
            _pricePanel,
            _outOfStockPanel
        );
    }

    /// <summary>Its handler plays a click for every step, so it makes no sound of its own.</summary>
    private static SceneObject QuantityButton(string name, string icon, RectPlacement rect, PressAndHoldButton button)
    {
        var round = Kit.RoundButton(icon, rect, button);
        round.Name = name;
        round.Get<ControlSound>()!.Sound = "";
        return round;
    }

    private void ShowDescription(string description, bool hasPackContents)
    {
        _description.Text = description;
        _description.Rect.Height = hasPackContents ? 80 : 140;
        _packContentsButton.Object.IsActive = hasPackContents;
        heading.IsActive = !_item.ShowsTimeRemaining;
        heading.Get<Label>()!.Text = _product.PurchaseLimit is null ? "Always in stock" : "Limited offer";
    }

    private void UpdateQuantityDisplay()
    {
        _currentQuantity = Math.Clamp(_currentQuantity, Math.Min(1, _totalAvailable), _totalAvailable);
        _plusButton.IsInteractable = _currentQuantity < _totalAvailable;
        _minusButton.IsInteractable = _currentQuantity > 1;
        _quantityText.Text = $"x {_currentQuantity}";
        ArrangeTotals(FillTotals());
        _quantityPanel.IsActive = _totalAvailable > 0;
        _pricePanel.IsActive = _totalAvailable > 0;
        _outOfStockPanel.IsActive = _totalAvailable < 1;
        outOfStockText.Text = _product.IsOwned(_inventory) ? "Owned" : "Sold out";
    }

    /// <summary>Returns the number of panels that were filled.</summary>
    private int FillTotals()
    {
        var filled = 0;
        var hasGoldButton = false;
        foreach (var currency in StoreItemUI.SupportedCurrencies)
        {
            if (
                !_pricePerItemShownToUser.TryGetValue(currency, out var price)
                || !_basePricePerItemShownToUser.TryGetValue(currency, out var basePrice)
                || !_inventory.TryGetInAppCurrency(currency, out var wallet)
            )
                continue;
            var slot = _priceSlots[filled++];
            var icon = World.Get<UISprites>()[currency.icon];
            slot.UpdatePriceDisplay(icon, price, basePrice, _currentQuantity, wallet.Credit, () => OnBuyClicked(currency));
            slot.BuyButtonStyle = hasGoldButton ? ButtonStyle.Lacquer : ButtonStyle.Gold;
            hasGoldButton |= slot.CanBuy;
        }
        return filled;
    }

    private void ArrangeTotals(int count)
    {
        foreach (var (index, slot) in _priceSlots.Index())
            slot.Object.IsActive = index < count;
        var width = count * (StoreItemTotalCostUI.Width + SeparatorWidth) - SeparatorWidth;
        _pricePanel.Placement.LocalScale = new Vector3(PanelWidth / Math.Max(PanelWidth, width));
    }
}
