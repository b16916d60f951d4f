using static Engine.UI.Rects;

/// <summary>One row in the list of scanned cards. Its pivot lies on its left edge, where a flyer arrives.</summary>
public sealed class ARListedCardUI : Component
{
    public const float Width = 308;

    private const float Height = 84;
    private const float PictureWidth = 112;
    private const float TextLeft = 120;
    private const float CornerRadius = 9;
    private const float HighlightSeconds = 1.6f;

    private readonly CardArtImage cardImage = new() { Shape = CardArtShape.Square, CornerRadius = CornerRadius };
    private readonly Label cardNameText = new();
    private readonly Label cardLevelText = new() { Wraps = false };
    private readonly Slider levelMeter = new();
    private readonly CoverImage tributeCardImage = new() { CornerRadius = CornerRadius, ReceivesPointer = false };
    private readonly Label tributeCardNameText = new();
    private readonly Label tributeScanCountText = new() { Wraps = false };
    private readonly CardEdgeGlow highlight = new()
    {
        Color = Palette.Gold,
        Unit = 0.3f,
        IsEnabled = false,
    };
    private SceneObject cardImageViewport = null!;
    private SceneObject tributeCardImageViewport = null!;
    private float highlightSecondsLeft;

    public ARCardStatusTracker.ActiveCard? Card { get; private set; }

    public SceneObject Build()
    {
        var textWidth = Width - TextLeft - 12;
        cardImageViewport = new SceneObject("Card")
        {
            Rect = Fill(),
            Children =
            [
                .. BuildPicture(cardImage),
                Kit.Name(cardNameText, FromTopLeft(TextLeft, 8, textWidth, 32), 22),
                Kit.Text(cardLevelText, FromTopLeft(TextLeft, 46, 58, 28), 20, Palette.Gold, TextAlignment.MiddleLeft),
                Kit.ProgressBar(FromTopLeft(TextLeft + 60, 53, textWidth - 60, 14), levelMeter, "bar-violet"),
            ],
        };
        tributeCardImage.Sprite = World.Current.Get<UISprites>()["tribute-row-astral"];
        tributeCardImageViewport = new SceneObject("Tribute card")
        {
            Rect = Fill(),
            Children =
            [
                .. BuildPicture(tributeCardImage),
                Kit.Name(tributeCardNameText, FromTopLeft(TextLeft, 3, textWidth, 30), 22),
                Kit.Markup(tributeScanCountText, FromTopLeft(TextLeft, 31, textWidth, 48), 21, Palette.Gold, TextAlignment.MiddleLeft),
            ],
        };
        cardLevelText.Font = World.Current.Get<Lettering>().Bold;
        tributeCardNameText.IsRich = true;

        var ground = new CoverImage { CornerRadius = CornerRadius, Color = Palette.PanelLight };
        var outline = new RoundedOutline
        {
            CornerRadius = CornerRadius,
            Thickness = 1,
            Color = ((Color)Palette.Hairline) with { A = 0.6f },
        };
        return new("Scanned card")
        {
            Rect = At(0, 0.5f, Width, Height),
            Components = [ground, this],
            Children =
            [
                cardImageViewport,
                tributeCardImageViewport,
                new("Outline") { Components = [outline] },
                new("Highlight") { Components = [highlight] },
            ],
        };
    }

    public void SetUp(ARCardStatusTracker.ActiveCard card)
    {
        Show(card, isTribute: false);
        cardImage.CardID = card.cardAsset?.id;
        cardNameText.Text = card.cardAsset?.frontFacingName ?? "";

        var level = card.Level;
        var range = ProgressionConfig.Instance.cardCurve.GetXPRangeForLevel(level.level);
        cardLevelText.Text = $"Lv. {level.level}";
        levelMeter.Value = range < 1 ? 0 : Math.Clamp((float)level.overflowXP / range, 0, 1);
    }

    public void SetUpTribute(ARCardStatusTracker.ActiveCard card)
    {
        Show(card, isTribute: true);
        var scan = card.Scan!;
        var sprites = World.Current.Get<UISprites>();
        if (
            TributeCardsAsset.Instance.FindBySku(scan.Sku) is { IsValid: true } entry
            && sprites.Contains(entry.backgroundInScannedCardList)
        )
            tributeCardImage.Sprite = sprites[entry.backgroundInScannedCardList];
        tributeCardNameText.Text = scan.IsNew ? "Booster <size=16>New!</size>" : "Booster";
        tributeScanCountText.Text =
            scan.ScanCount == 1 ? "1\n<size=16>person has scanned</size>" : $"{scan.ScanCount}\n<size=16>people have scanned</size>";
    }

    /// <summary>Lights the row's edge for a moment.</summary>
    public void Highlight()
    {
        highlightSecondsLeft = HighlightSeconds;
        highlight.IsEnabled = true;
    }

    protected override void OnUpdate()
    {
        if (!highlight.IsEnabled)
            return;
        highlightSecondsLeft -= Clock.Step;
        highlight.Tint = Color.White with { A = Math.Clamp(2 * highlightSecondsLeft / HighlightSeconds, 0, 1) };
        highlight.IsEnabled = highlightSecondsLeft > 0;
    }

    /// <summary>The picture fades into the row's ground on its right.</summary>
    private static SceneObject[] BuildPicture(CoverImage picture)
    {
        const float fadeWidth = 36;
        var fade = Shades.Edge(FromTopLeft(PictureWidth - fadeWidth, 0, fadeWidth, Height), Shades.Side.Right, alpha: 1);
        var gradient = fade.Get<UIGradient>()!;
        gradient.m_ColourGradient = new Gradient([new ColorKey(0, Palette.PanelLight)], gradient.m_ColourGradient.Alphas);
        return [new("Picture") { Rect = Left(PictureWidth), Components = [picture] }, fade];
    }

    private void Show(ARCardStatusTracker.ActiveCard card, bool isTribute)
    {
        Card = card;
        cardImageViewport.IsActive = !isTribute;
        tributeCardImageViewport.IsActive = isTribute;
    }
}
