using System.Numerics;
using static Engine.UI.Rects;

public class WidgetTests
{
    private readonly XPCurve curve = new() { levelXP = [0, 100, 150, 200] };

    [Theory]
    [InlineData(1, "40/100", 0.4f)]
    [InlineData(2, "40/150", 0.26666668f)]
    [InlineData(9, "40/200", 0.2f)]
    public void ABarShowsTheProgressWithinTheLevel(int level, string shown, float value)
    {
        var bar = new UILevelSlider
        {
            xpSlider = new(),
            xpText = new(),
            levelText = new(),
        };
        bar.Set(new XPLevel(level, 40), curve);
        (bar.xpText.Text, bar.xpSlider.Value, bar.levelText.Text).ShouldBe((shown, value, $"{level}"));
        var card = new UICardLevelSlider
        {
            xpSlider = new() { Maximum = 10 },
            levelText = new(),
            cardImage = new(),
        };
        card.Set(new Sprite(new PixelTexture(1, 1)), new XPLevel(level, 40), curve);
        (card.levelText.Text, card.xpSlider.Value).ShouldBe(($"Lvl. {level}", value * 10));
    }

    [Fact]
    public void ATextIsTypedByGameTime()
    {
        var typer = new UITextTyper
        {
            targetString = "Your turn!",
            uiText = new Label("Before"),
            speed = 0.1f,
        };
        using var page = new Page(new SceneObject { Components = [typer.uiText, typer] });
        page.Step(0.1);
        typer.uiText.Text.ShouldBeEmpty();
        typer.StartTyping();
        for (var i = 0; i < 4; i++)
            page.Step(0.11);
        typer.uiText.Text.ShouldBe("Your");
        page.World.Clock.Scale = 0;
        page.Step(0.11);
        typer.uiText.Text.ShouldBe("Your");
        page.World.Clock.Scale = 1;
        for (var i = 0; i < 7; i++)
            page.Step(0.11);
        (typer.uiText.Text, typer.typing).ShouldBe(("Your turn!", false));
    }

    [Theory]
    [InlineData(3, true, true, "3")]
    [InlineData(3, false, true, "!")]
    [InlineData(0, true, false, "0")]
    [InlineData(-1, true, false, "-1")]
    public void ABadgeIsShownOnlyForUnseenEntries(int count, bool isCounter, bool isSeen, string text)
    {
        var badge = new UIUnseenBadge { unseenEntryCount = new Label(), isCounter = isCounter };
        using var page = new Page(
            new SceneObject { Components = [badge], Children = [new("Count") { Components = [badge.unseenEntryCount] }] }
        );
        badge.BadgeCount = count;
        (badge.Object.IsActive, badge.unseenEntryCount.Text).ShouldBe((isSeen, text));
    }

    [Fact]
    public void ACardFillsItsSlot()
    {
        var slot = new SceneObject { Rect = Center(512, 716) };
        var card = new SceneObject { Rect = Center(256, 358) };
        slot.Add(new UICardScaleCard { m_ScaleNode = slot, m_TradingCard = card });
        slot.Add(card);
        using var page = new Page(slot);
        card.Placement.LocalScale.ShouldBe(new Vector3(2));
        slot.Rect.Width = 64;
        page.Step();
        card.Placement.LocalScale.ShouldBe(new Vector3(0.25f));
    }

    [Fact]
    public void ARowClosesOverAnElementThatNarrows()
    {
        var narrowing = new UIRectAnimator();
        var (middle, last) = (Element(narrowing), Element());
        using var page = new Page(
            new SceneObject
            {
                Rect = Top(50),
                Components = [new HorizontalGroup { Spacing = 10, SetsWidth = false }],
                Children = [Element(), middle, last],
            }
        );
        page.Step();
        page.Step();
        last.Rect.Center.X.ShouldBe(270);
        narrowing.normalisedwidth = 0.5f;
        middle.Rect.Width.ShouldBe(45);
        narrowing.normalisedwidth = 0;
        page.Step();
        last.Rect.Center.X.ShouldBe(160);

        static SceneObject Element(params Component[] components) => new() { Rect = Center(100, 50), Components = components };
    }

    [Fact]
    public void AColourPulses()
    {
        var image = new Image();
        using var page = new Page(
            new SceneObject
            {
                Components = [image, new UIPulse { timemult = 2, m_ColourGradient = Gradient.Between(Color.Black, Color.White) }],
            }
        );
        page.Step(1);
        image.Color.R.ShouldBe(0.5f, 0.001);
        page.Step(1.5);
        image.Color.R.ShouldBe(0.25f, 0.001);
    }

    [Fact]
    public void AButtonTintsItsChildren()
    {
        var ground = new Image();
        var text = new Label("Play");
        var button = new Button();
        var caster = new UITintMulticaster { broadcastList = [text] };
        var it = new SceneObject
        {
            Rect = Center(100, 50),
            Components = [ground, button, caster],
            Children = [new("Text") { Components = [text] }],
        };
        using var page = new Page(it);
        page.Press(Page.At(it));
        page.Step(0.1);
        page.Step();
        text.Tint.ShouldBe(ControlColors.Usual.Pressed);

        page.Release(Page.At(it));
        page.Step(0.1);
        page.Step();
        button.Colors = null;
        ground.Tint = new Color(1, 0, 0, 0.25f);
        caster.forceOpaque = true;
        caster.alphaFadeColour = Color.Blue;
        page.Step();
        page.Step(); // once is enough: the second frame starts from the same
        text.Tint.ShouldBe(new Color(0.25f, 0, 0.75f));
    }
}
