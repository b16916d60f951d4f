public class UICardSimpleTests
{
    [Fact]
    public void AReusedViewNeverShowsTheFaceOfItsPreviousCard()
    {
        var view = new UICardSimple();
        using var page = new Page(UICardSimple.Build(Rects.Center(128, 179), view));
        var cards = CardsAsset.Instance.AllCards.Take(2).ToArray();
        var cached = new PixelTexture(1, 1);
        UICardManager.AddTexture(cards[1].id, cached);

        view.Asset = cards[0];
        view.HasFace.ShouldBeFalse();
        view.Asset = cards[1];
        while (UICardManager.IsBusy())
            page.Step();
        view.Image.Picture.ShouldBeSameAs(cached);

        view.Object.IsActive = false;
        view.Image.Picture.ShouldBeNull();
        view.Object.IsActive = true;
        view.Image.Picture.ShouldBeSameAs(cached);
    }
}
