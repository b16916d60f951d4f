/*
 * Checks how card art is requested, cached and let go. CardSprites answers through a callback: in
 * a later frame when the art is new, and at once when it is in the cache, so the tests step the
 * page between asking and looking. The images and the hero of the main menu build on this and have
 * to drop their sprite when they are hidden.
 */
using System.Numerics;

public class CardSpritesTests
{
    private const int Hero = 1001;
    private const int Axe = 3009;

    [Theory]
    [InlineData(CardArtShape.Whole, 256, 358)]
    [InlineData(CardArtShape.Strip, 256, 64)]
    [InlineData(CardArtShape.Square, 216, 216)]
    [InlineData(CardArtShape.Avatar, 184, 184)]
    [InlineData(CardArtShape.HeroBust, 260, 260)]
    public void ArtArrivesInALaterFrameAndThenComesFromTheCache(CardArtShape shape, float width, float height)
    {
        using var page = new Page();
        List<Sprite?> received = [];
        CardSprites.Instance.Request(Hero, shape, received.Add);
        // The second request comes while the first is still open, and a single step has to answer
        // both.
        CardSprites.Instance.Request(Hero, shape, received.Add);
        received.ShouldBeEmpty();

        page.Step();
        // No step follows, so this callback has to run inside the request itself.
        CardSprites.Instance.Request(Hero, shape, received.Add);

        received.Count.ShouldBe(3);
        var sprite = received.Distinct().ShouldHaveSingleItem().ShouldNotBeNull();
        sprite.Size.ShouldBe(new Vector2(width, height));
        // The last pixel is in a corner of the picture, which is transparent in the shapes that
        // are cut out and opaque in the others.
        var isCutOut = shape is CardArtShape.Avatar or CardArtShape.HeroBust;
        ((PixelTexture)sprite.Texture).Pixels[^1].A.ShouldBe(isCutOut ? byte.MinValue : byte.MaxValue);
    }

    /// <summary>
    /// The first card does not exist. The second does, but has no art in this shape.
    /// </summary>
    [Theory]
    [InlineData(-7, CardArtShape.Whole)]
    [InlineData(Axe, CardArtShape.HeroCutOut)]
    public void MissingArtIsAnsweredWithNull(int cardID, CardArtShape shape)
    {
        using var page = new Page();
        List<Sprite?> received = [];
        CardSprites.Instance.Request(cardID, shape, received.Add);
        page.Step();
        // The callback still runs once, so whoever asked is not left waiting.
        received.ShouldBe([null]);
    }

    [Fact]
    public void AHeroThatLeavesTheMainMenuTakesItsFigureWithIt()
    {
        using var page = new Page();
        var hero = page.World.Add(new SceneObject("Hero") { Components = [new MainMenuHero(CardsAsset.FindCard(Hero)!)] });
        page.Step();
        var figure = hero.GetInChildren<CardArtImage>()!;
        var firstSprite = figure.Sprite.ShouldNotBeNull();

        hero.IsActive = false;
        figure.Sprite.ShouldBeNull();

        hero.IsActive = true;
        page.Step();
        // The hero loads its figure again and gets a new sprite, unlike a hidden CardArtImage,
        // which gets the same one back.
        figure.Sprite.ShouldNotBeNull().ShouldNotBeSameAs(firstSprite);
    }

    [Fact]
    public void AReusedImageNeverShowsTheArtOfItsEarlierCard()
    {
        var image = new CardArtImage();
        using var page = new Page(new SceneObject("Art") { Components = [image] });
        // Puts the axe into the cache, so that it can be shown at once further down while the hero
        // is still on its way.
        CardSprites.Instance.Request(Axe, CardArtShape.Whole);
        page.Step();

        image.CardID = Hero;
        image.Sprite.ShouldBeNull();
        image.CardID = Axe;
        // The art of the hero, asked for first, may arrive during this step and must not replace
        // that of the axe.
        page.Step();

        // The texture bears the number of its card, and 3009 is the axe.
        image.Sprite.ShouldNotBeNull().Texture.Name.ShouldBe("3009");
    }

    [Fact]
    public void AHiddenImageDropsItsArtAndHasItAtOnceWhenShownAgain()
    {
        var image = new CardArtImage { CardID = Axe };
        using var page = new Page(new SceneObject("Art") { Components = [image] });
        page.Step();
        var art = image.Sprite.ShouldNotBeNull();

        image.Object.IsActive = false;
        image.Sprite.ShouldBeNull();

        image.Object.IsActive = true;
        // There was no step since the image became active, so the art has to come straight from
        // the cache.
        image.Sprite.ShouldBeSameAs(art);
    }

    [Fact]
    public void EveryEntryOfTheBuffCardTableIsASprite()
    {
        using var page = new Page();
        // The table ends at index 85. Orders start at 14, and from 50 on the sprites are named by
        // their distance from there, so 62 is called 12.
        for (var index = 0; index <= 50 + 35; index++)
            UIHelpers.GetBuffCardSprite(index).ShouldNotBeNull();
        UIHelpers.GetBuffCardSprite(14 + (int)CardData.Order.Tech).Name.ShouldBe("stone-tech-turns-0");
        UIHelpers.GetBuffCardSprite(50 + 12).Name.ShouldBe("12");
    }
}
