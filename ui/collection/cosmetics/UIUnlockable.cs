using System.Globalization;
using CardData;
using Tarvel.Infrastructure;
using static Engine.UI.Rects;
using static ScreenParts;

/// <summary>
/// One entry of a <see cref="ClientUIUnlockable{T}"/>: the picture, with a lock and a cost, or a tick while it is in use.
/// </summary>
public abstract class UIUnlockable<T> : Component
    where T : RarityUnlockAsset
{
    private static readonly Color insufficientFundsColor = Palette.Warning;

    private readonly CoverImage unlockableThumbnail = new();
    private readonly UmBongo umBongo = new() { colour = 0, brightness = 0 };
    private readonly RoundedOutline selectedHighlight = new() { Thickness = 4 };
    private readonly Label unlockCostText = new();
    private readonly UIUnseenBadge unseenBadge = new() { isCounter = false, unseenEntryCount = new() };

    private Image selectedGlow = null!;
    private SceneObject chosenHighlight = null!;
    private SceneObject topFlash = null!;
    private SceneObject bottomFlash = null!;

    public T AssetConfig { get; private set; } = null!;

    public Button iconButton { get; } = new();

    public bool IsChosen => chosenHighlight.IsActive;

    public SceneObject Build(CosmeticLayout layout)
    {
        var radius = layout.RadiusOf(layout.EntrySize);
        var isRound = layout.Rounding >= 0.5f;
        unlockableThumbnail.CornerRadius = radius;
        selectedHighlight.CornerRadius = radius + 5;
        selectedGlow = (isRound ? Kit.Glow(Fill(-70), Color.White) : Halo(Fill(-23), Color.White)).Get<Image>()!;
        var tick = Kit.Tag(new Label(), At(0.5f, 0, 84, 40, y: -24), "tag-green").With(Kit.Icon("accept", Center(24, 24)));
        chosenHighlight = Outline(Fill(-4), Green, radius + 4, 3).With(tick);
        topFlash = Lock(At(0.5f, 1, 44, 44, y: 20));
        bottomFlash = Cost(At(0.5f, 0, 108, 34, y: -20), unlockCostText);

        var body = new SceneObject("Body") { Rect = Fill() }.With(selectedGlow.Object, Picture(Fill(), unlockableThumbnail, umBongo));
        if (layout.HasRim)
            body.Add(Outline(Fill(), Palette.Hairline, radius));
        var badgeOffset = isRound ? -2 : 8;
        body.With(
            Picture(Fill(-5), selectedHighlight),
            chosenHighlight,
            topFlash,
            bottomFlash,
            Kit.Badge(At(1, 1, 34, 34, badgeOffset, badgeOffset), unseenBadge)
        );

        var entry = Kit.Pressable("Entry", Center(layout.EntrySize.X, layout.EntrySize.Y), iconButton, body);
        body.Get<UITintMulticaster>()!.broadcastList = [];
        entry.Get<PointerResponse>()!.HoverScale = 1.04f;
        entry.Add(this);
        return entry;
    }

    /// <summary>Shows an item, neither selected nor chosen.</summary>
    public void Configure(T asset, bool isUnlocked, NetworkBehaviourRef<NewItemTrackerClient> newItemTracker, int credit)
    {
        AssetConfig = asset;
        Object.Name = asset.PayoutId;
        unlockableThumbnail.Sprite = asset.GetSprite();
        topFlash.IsActive = !isUnlocked;
        bottomFlash.IsActive = !isUnlocked && asset.unlockableWithCraftingCurrency;

        var cost = RarityUnlockCosts.Instance.GetRarityUnlockAssetCost(asset)?.craftingCurrencyCost;
        unlockCostText.Text = cost?.ToString(CultureInfo.InvariantCulture) ?? "???";
        unlockCostText.Color = credit < cost ? insufficientFundsColor : Color.White;

        HighlightAsSelected(on: false, isUnlocked);
        HighlightAsChosen(on: false);
        UpdateUnseenItemIndicator(newItemTracker);
    }

    public void HighlightAsSelected(bool on, bool isUnlocked)
    {
        selectedHighlight.Object.IsActive = on;
        selectedHighlight.Color = AssetConfig.IsAlwaysAvailable ? Color.White : AssetConfig.RarityLevel.ToRarity().TextColour();
        selectedGlow.Object.IsActive = on;
        selectedGlow.Color = selectedHighlight.Color with { A = 0.8f };
        umBongo.shadertype = on || isUnlocked ? UmBongo.ShaderType.UIDefault : UmBongo.ShaderType.OverBright;
    }

    public void HighlightAsChosen(bool on) => chosenHighlight.IsActive = on;

    public void UpdateUnseenItemIndicator(NetworkBehaviourRef<NewItemTrackerClient> newItemTracker) =>
        unseenBadge.BadgeCount = newItemTracker.IsAvailable && newItemTracker.Value.HasNewItem(AssetConfig.UnseenItemKey) ? 1 : 0;
}
