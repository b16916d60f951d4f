using Tarvel.Infrastructure;

/// <summary>A still image of a wall of cards around the player's card back. It is rendered again each time it is shown.</summary>
public sealed class CardWallUI : Component
{
    private readonly CardWallCam cardWallCam = new();
    private readonly CoverImage cardWallImage = new() { IsEnabled = false, CornerRadius = 10 };

    private SceneObject? rig;

    public SceneObject Build(RectPlacement rect) => ScreenParts.Picture(rect, cardWallImage, this);

    public void SetCardWallImage(PixelTexture newCardwallImage)
    {
        cardWallImage.Sprite = new Sprite(newCardwallImage);
        cardWallImage.IsEnabled = true;
    }

    protected override void OnEnabled()
    {
        var cardBack = LocalPlayer.User is { } user
            ? user.CardBack
            : PayoutCatalog.Instance.GetAssetsOfType<CardBack>().FirstOrDefault(static back => back.defaultCardBack);
        if (cardBack is null)
            return;

        if (rig == null)
            rig = World.Add(cardWallCam.Build());
        cardWallCam.m_cardBack.Sprite = cardBack.GetSprite();
        var texture = new PixelTexture(CardWallCam.CARD_RENDER_WIDTH_HD, CardWallCam.CARD_RENDER_HEIGHT_HD)
        {
            Name = "Card wall",
            IsOpaque = true,
            HasMipmaps = true,
            KeepsPixels = false,
        };
        cardWallCam.RenderToTexture(texture, SetCardWallImage);
    }

    protected override void OnDestroyed()
    {
        if (rig != null)
            rig.Destroy();
    }
}
