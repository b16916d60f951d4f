public class ControlTests
{
    [Fact]
    public void ASwitchHasNoValueUntilOneIsChosen()
    {
        var events = new List<bool>();
        var group = new ToggleGroup();
        var yes = new Toggle { Group = group };
        var no = new Toggle { Group = group };
        var (dim, lit) = (new UIColour(), new UIColour());
        var toggle = new UIToggleSwitch
        {
            _positiveToggle = yes,
            _negativeToggle = no,
            _toggleGroup = group,
            unpressedUIColours = [dim],
            pressedUIColours = [lit],
        };
        toggle.OnToggledEvent += events.Add;
        var (left, right) = (Side(yes, dim, 0), Side(no, lit, 1));
        using var page = new Page(new SceneObject { Components = [group, toggle], Children = [left, right] });
        page.Click(left);
        (yes.IsOn, no.IsOn, toggle.State, dim.Bias, lit.Bias).ShouldBe((false, false, null, 1, 1));

        toggle.State = true;
        (yes.IsOn, no.IsOn, dim.Bias, lit.Bias).ShouldBe((true, false, 0.2f, 1.8f));
        events.ShouldBeEmpty();

        page.Click(right);
        page.Click(right);
        (yes.IsOn, no.IsOn, toggle.State).ShouldBe((false, true, false));
        events.ShouldBe([false]);

        toggle.State = null;
        (yes.IsOn, no.IsOn, yes.IsInteractable, lit.Bias).ShouldBe((false, false, false, 1));

        static SceneObject Side(Toggle toggle, UIColour colour, int side) =>
            new() { Rect = Rects.At(side, 0.5f, 100, 50), Components = [new Image(), toggle, colour] };
    }

    [Fact]
    public void AColourIsAppliedAndReverted()
    {
        using var page = new Page();
        var frame = new TrapeziumFrameUI { defaultSkin = TrapeziumFrameSkin.Named("Leaf") };
        var off = new UIColour { IsEnabled = false, Colour = Color.Blue };
        var gold = new UIColour { Colour = Color.Yellow };
        var recolourer = new UIRecolourer
        {
            Colour = Color.Red,
            colourableSkin = TrapeziumFrameSkin.Named("Colourable"),
            trapeziumFrames = [frame],
            uiColours = [off, gold],
        };
        page.Root.Add(
            new SceneObject
            {
                Components = [recolourer],
                Children =
                [
                    frame.Tree("Frame", Rects.Fill()),
                    new("Off") { Components = [new Image(), off] },
                    new("Gold") { Components = [new Image(), gold] },
                ],
            }
        );
        (frame.currentSkin!.Name, off.IsEnabled, off.Colour, gold.Colour).ShouldBe(("Colourable", true, Color.Red, Color.Red));
        recolourer.Colour = Color.Green;
        recolourer.Colour = null;
        (frame.currentSkin.Name, off.IsEnabled, off.Colour, gold.Colour).ShouldBe(("Leaf", false, Color.Blue, Color.Yellow));
    }

    [Theory]
    [InlineData(0.125f, "12")]
    [InlineData(0.375f, "38")]
    public void AVolumeControlShowsItsPercentage(float value, string shown)
    {
        var text = new Label();
        var volume = new UIVolumeControl();
        using var page = new Page(
            new SceneObject { Components = [new Slider { Value = 0.5f }, volume], Children = [new("Text") { Components = [text] }] }
        );
        var events = 0f;
        volume.Initialize();
        text.Text.ShouldBe("50");
        volume.OnLevelChanged += level => events = level;
        volume.Value = value;
        (text.Text, events).ShouldBe((shown, value));
    }

    [Fact]
    public void ADelayedEventIsCancelledWithItsObject()
    {
        var calls = 0;
        var delayed = new UIDelayedEvent { m_DelayedEvent = () => calls++ };
        using var page = new Page(new SceneObject { Components = [delayed] });
        page.Step(0.5);
        delayed.IsEnabled = false;
        page.Step(1);
        calls.ShouldBe(0);
        delayed.IsEnabled = true;
        page.Step(0.9);
        page.Step(0.2);
        page.Step(1);
        calls.ShouldBe(1);
    }

    [Fact]
    public void AButtonsChildrenShowWhetherItIsInteractable()
    {
        var button = new Button { IsInteractable = false };
        var text = new Label("End turn");
        using var page = new Page(
            new SceneObject
            {
                Components = [new Image(), button, new ButtonTextModifier { _enabledColor = Color.Yellow, _disabledColor = Color.Grey }],
                Children = [new("Text") { Components = [text] }],
            }
        );
        page.Step();
        text.Color.ShouldBe(Color.Grey);
        button.IsInteractable = true;
        page.Step();
        text.Color.ShouldBe(Color.Yellow);
    }
}
