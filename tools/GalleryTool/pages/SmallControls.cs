/*
 * Gathers small controls on one page and scripts a visit that holds, drags, clicks and wakes them
 * between pictures. Each helper builds one piece or a short sequence of pieces, with its handlers
 * and counters kept in local variables that the lambdas share. Typing, ClosingRow and Sleeping
 * also store a component in a field, because Visit changes these directly rather than through the
 * pointer. Build must therefore run before Visit, which finds the other controls by their object
 * names.
 */
namespace Gallery;

/// <summary>Small controls and indicators: hold buttons, switches, drop targets, bars and badges.</summary>
internal sealed class SmallControls : Page
{
    /// <summary>
    /// Set by Typing, as the next two are by ClosingRow and Sleeping; all three are null until
    /// Build has run.
    /// </summary>
    private UITextTyper typer = null!;
    private UIRectAnimator narrowing = null!;
    private Button asleep = null!;

    public override Vector2 Size => new(1280, 580);

    public override SceneObject Build() =>
        new("Small controls")
        {
            Components = [new Image { Color = Palette.Panel }],
            Children =
            [
                TapOrHold(),
                Counter(),
                Dropping(),
                Switches(),
                Level("astral", 40, new XPLevel(7, 120)),
                Level("storm", 300, new XPLevel(23, 40)),
                CardLevel(),
                .. Badges(),
                Typing(),
                ClosingRow(),
                Pulsing(),
                Tinted(),
                Sleeping(),
                .. Recoloured(),
            ],
        };

    public override void Visit(Visitor visitor)
    {
        visitor.TakePicture();
        // Holds the button for 0.9 seconds, long enough to show whether the number keeps rising
        // without further clicks.
        visitor.Press("add");
        visitor.Wait(0.9);
        visitor.Release();
        // Press, move and release make up a drag: the pack is picked up and let go over the frame.
        visitor.Press("Pack");
        visitor.Move("Here");
        visitor.Release();
        visitor.Click("Friends");
        typer.StartTyping();
        narrowing.normalisedwidth = 0.3f;
        asleep.IsInteractable = true;
        // Still pressed when the picture is taken, so the text shows the count of held frames. The
        // release and the separate click that follow try the other outcome, a tap.
        visitor.Press("Tap or hold");
        visitor.Wait(0.4);
        visitor.TakePicture("held");
        visitor.Release();
        visitor.Click("Tap or hold");
        // Never released before the last picture, so the button and its icon are caught in their
        // pressed look.
        visitor.Press("Tinted");
        visitor.Wait(1);
        visitor.TakePicture("tapped");
    }

    /// <summary>
    /// The status label and its object are used separately: the handlers write to the label, while
    /// Below places the object under the tile.
    /// </summary>
    private static SceneObject TapOrHold()
    {
        var status = Kit.Text("Tap or hold", Top(24, 14), 16, Palette.Quiet).Get<Label>()!;
        // Shared by two lambdas: the start of a hold sets it back to zero and each holding event
        // adds one, so every hold counts from 1.
        var held = 0;
        var press = new UIHoldAndClick
        {
            m_starthold = () => held = 0,
            m_holdingevent = () => status.Text = $"Held for {++held} frames",
            m_clickevent = () => status.Text = "Tapped",
        };
        var tile = Kit.Plate("stand", At(0, 1, 130, 130, 40, -30), Kit.Icon("hands", Fill(28)), Below(status.Object));
        // Visit presses and clicks the tile by this name.
        tile.Name = "Tap or hold";
        tile.Rect.Pivot = new Vector2(0, 1);
        tile.Add(press);
        return tile;
    }

    private static SceneObject Counter()
    {
        var number = Kit.Title("0", Center(100, 60), 50, Palette.Number);
        var count = 0;
        // The count goes up before it is shown, so the first click shows 1. The label is looked up
        // again on each click.
        var plus = new PressAndHoldButton { OnClick = () => number.Get<Label>()!.Text = $"{++count}" };
        return new("Counter")
        {
            Rect = At(0, 1, 130, 130, 210, -30),
            Children =
            [
                new("Number") { Rect = Top(70), Children = [number] },
                Kit.RoundButton("add", At(0.5f, 0, 48, 48), plus, "button-round-gold"),
                Below(Kit.Text("Clicks on while it is held", Top(24), 16, Palette.Quiet)),
            ],
        };
    }

    /// <summary>What is dropped on the frame reaches the text below it.</summary>
    private static SceneObject Dropping()
    {
        // The receiver sits on the status text and not on the frame. A drop on Here reaches it
        // through the UIDropPassthrough, which points at the status object; the handler then
        // writes the name of the dropped object, here Pack. The handler expects an object and does
        // not cope with null.
        var receiver = new UIOnDropReceiver();
        var status = Kit.Text("Nothing dropped yet", Top(24), 16, Palette.Quiet);
        receiver.onDropped += dropped => status.Get<Label>()!.Text = $"{dropped!.Name} dropped";
        status.Add(receiver);
        return new("Dropping")
        {
            Rect = At(0, 1, 260, 130, 380, -30),
            Children =
            [
                new("Pack") { Rect = Left(93), Components = [new Image(UISprites["pack-nature"]), new UIHoldAndClick()] },
                new("Here")
                {
                    Rect = Right(130),
                    Components =
                    [
                        new Image(UISprites["stand"]) { Style = ImageStyle.Sliced },
                        new UIDropPassthrough { m_passthroughobject = status },
                    ],
                },
                Below(status),
            ],
        };
    }

    /// <summary>
    /// The first switch is given no State, to show it before a choice; the second starts at false,
    /// and Visit then clicks its Friends side.
    /// </summary>
    private static SceneObject Switches() =>
        new("Switches")
        {
            Rect = At(0, 1, 540, 130, 700, -30),
            Children =
            [
                Kit.Text("Nobody has decided", Top(44), alignment: TextAlignment.MiddleLeft),
                Kit.Switch("Yes", "No", At(1, 1, 300, 44), new UIToggleSwitch()),
                Kit.Text("Decided", At(0, 1, 200, 44, 0, -64), alignment: TextAlignment.MiddleLeft),
                Kit.Switch("Friends", "Everybody", At(1, 1, 300, 44, 0, -64), new UIToggleSwitch { State = false }),
            ],
        };

    /// <summary>
    /// Builds a level display from a slider that can't be dragged. The labels belong to
    /// UILevelSlider but must also be placed in the tree to be seen. Levels 7 and 23 lie beyond the
    /// three entries of the curve, so this relies on Set accepting such levels.
    /// </summary>
    private static SceneObject Level(string order, float x, XPLevel level)
    {
        var slider = new Slider { IsInteractable = false, Colors = null };
        var bar = new UILevelSlider
        {
            xpSlider = slider,
            xpText = new Label
            {
                Size = 14,
                Color = Palette.Quiet,
                Alignment = TextAlignment.MiddleRight,
            },
            levelText = new Label
            {
                Font = Lettering.Titles,
                Size = 22,
                Color = Palette.Number,
                Alignment = TextAlignment.MiddleCenter,
            },
        };
        // The same object serves as the slider's fill and as the child of the groove, so what the
        // slider does to it is visible inside the track.
        var fill = Kit.Plate(order == "astral" ? "bar-violet" : "bar-gold", Fill());
        slider.Fill = fill;
        bar.Set(level, new XPCurve { levelXP = [0, 100, 200] });
        return new("Level")
        {
            Rect = At(0, 1, 230, 60, x, -230),
            Components = [slider, bar],
            Children =
            [
                Kit.Icon($"order-{order}", Left(60)),
                new("Level") { Rect = At(0, 1, 40, 30, 66), Components = [bar.levelText] },
                new("XP") { Rect = At(1, 1, 100, 30), Components = [bar.xpText] },
                Kit.Plate("bar-track", Fill(66, 36, 0, 8), new SceneObject("Groove") { Rect = Fill(2), Children = [fill] }),
            ],
        };
    }

    /// <summary>
    /// Follows the same pattern as Level, with a card picture in place of the order's icon. The
    /// slider's fill, the image and the label are all assigned before Set is called.
    /// </summary>
    private static SceneObject CardLevel()
    {
        var slider = new Slider { IsInteractable = false, Colors = null };
        var fill = Kit.Plate("bar-green", Fill());
        slider.Fill = fill;
        var bar = new UICardLevelSlider
        {
            xpSlider = slider,
            cardImage = new Image { KeepsAspect = true },
            levelText = new Label { Size = 18, Color = Palette.Cream },
        };
        bar.Set(UISprites["back-storm"], new XPLevel(3, 150), new XPCurve { levelXP = [0, 100, 200] });
        return new("Card level")
        {
            Rect = At(0, 1, 200, 60, 570, -230),
            Components = [slider, bar],
            Children =
            [
                new("Card") { Rect = Left(50), Components = [bar.cardImage] },
                new("Level") { Rect = Fill(62, 4, 0, 30), Components = [bar.levelText] },
                Kit.Plate("bar-track", Fill(62, 36, 0, 8), new SceneObject("Groove") { Rect = Fill(2), Children = [fill] }),
            ],
        };
    }

    /// <summary>
    /// Covers four cases: a small count, a count of two digits, a badge that is no counter, and a
    /// count of zero.
    /// </summary>
    private static IEnumerable<SceneObject> Badges()
    {
        foreach (
            var (icon, count, isCounter, x) in new[]
            {
                ("friends", 3, true, 830),
                ("loot", 12, true, 930),
                ("mail", 1, false, 1030),
                ("settings", 0, true, 1130),
            }
        )
        {
            var badge = new UIUnseenBadge
            {
                isCounter = isCounter,
                unseenEntryCount = new Label
                {
                    Font = Lettering.Titles,
                    Size = 15,
                    Color = Palette.Cream,
                    Alignment = TextAlignment.MiddleCenter,
                },
            };
            var sign = Kit.Icon(icon, At(0, 1, 56, 56, x, -232));
            sign.Add(
                new SceneObject("Badge")
                {
                    Rect = At(1, 1, 28, 28, 8, 6),
                    Components = [new Image(UISprites["badge"]), badge],
                    Children = [new("Count") { Components = [badge.unseenEntryCount] }],
                }
            );
            // Set last, when the badge already has its label and sits in the tree under its icon.
            badge.BadgeCount = count;
            yield return sign;
        }
    }

    /// <summary>
    /// Nothing here starts the typing. Visit calls StartTyping after its first picture, so that
    /// picture shows the state before it.
    /// </summary>
    private SceneObject Typing()
    {
        typer = new UITextTyper
        {
            targetString = "The moon rises over the mire, and so do the dead.",
            uiText = new Label { Size = 20, Color = Palette.Cream },
            speed = 0.03f,
        };
        return Kit.Plate(
            "tooltip",
            At(0, 1, 330, 90, 40, -330),
            new SceneObject("Text") { Rect = Fill(20, 16, 20, 10), Components = [typer.uiText, typer] }
        );
    }

    /// <summary>
    /// Four items of 90 with three gaps of 10 take up 390 of the row's 420. The group does not set
    /// widths, which leaves them to the items and so to the animator on one of them. Each item has
    /// a mask, so its icon of 84 is cut off when the item becomes narrower.
    /// </summary>
    private SceneObject ClosingRow()
    {
        var row = new SceneObject("Row")
        {
            Rect = At(0, 1, 420, 90, 410, -330),
            Components =
            [
                new HorizontalGroup
                {
                    Spacing = 10,
                    SetsWidth = false,
                    SpreadsHeight = true,
                },
            ],
        };
        foreach (var order in new[] { "astral", "dread", "mountain", "nature" })
            row.Add(
                new SceneObject(order)
                {
                    Rect = Center(90, 90),
                    Components = [new RectMask()],
                    Children = [Kit.Icon($"order-{order}", Center(84, 84))],
                }
            );
        // Index 1 is dread, the second name in the loop, so the row must be filled first. Visit
        // later sets the animator's width to 0.3.
        row.Children[1].Add(narrowing = new UIRectAnimator());
        return row;
    }

    private static SceneObject Pulsing()
    {
        // The first and last colours are the same, so a pulse that starts over at the end does so
        // without a jump in colour.
        var live = new Gradient([
            new ColorKey(0, Color32.Parse("#7C3C10")),
            new ColorKey(0.5f, Color32.Parse("#FFE9A8")),
            new ColorKey(1, Color32.Parse("#7C3C10")),
        ]);
        return new("Pulsing")
        {
            Rect = At(0, 1, 90, 90, 850, -330),
            Components = [new Image(UISprites["glow"]), new UIPulse { m_ColourGradient = live, timemult = 2 }],
            Children = [Kit.Icon("stone-tech-turns-0", Fill(18))],
        };
    }

    /// <summary>The icon darkens with the button that it lies on.</summary>
    private static SceneObject Tinted()
    {
        // Made before the tree because it is needed twice: as the child to be drawn, and for its
        // graphic in the list that receives the button's tint.
        var icon = Kit.Icon("settings", Fill(18));
        return new("Tinted")
        {
            Rect = At(0, 1, 90, 90, 960, -330),
            Components =
            [
                new Image(UISprites["button-round"]),
                new Button(),
                new UITintMulticaster { broadcastList = [icon.Get<Graphic>()!] },
            ],
            Children = [icon],
        };
    }

    /// <summary>
    /// Starts disabled, and Visit enables it between the pictures, so both text colours of the
    /// modifier can be seen.
    /// </summary>
    private SceneObject Sleeping()
    {
        asleep = new Button { IsInteractable = false };
        var button = Kit.Button("End Turn", At(0, 1, 170, 56, 1070, -347), asleep, "button-ember", 22);
        button.Add(new ButtonTextModifier { _enabledColor = Color.White, _disabledColor = Palette.Quiet });
        return button;
    }

    /// <summary>One frame under the colours of all orders, and at the end without any.</summary>
    private static IEnumerable<SceneObject> Recoloured()
    {
        // Numbers 1 to 6 are cast to orders; 7 is the frame without one and gets a null colour.
        // The seventh starts at 40 + 6 * 173 = 1078 and ends at 1238.
        for (var order = 1; order <= 7; order++)
        {
            var frame = new TrapeziumFrameUI { defaultSkin = TrapeziumFrameSkin.Named("Lacquer") };
            var tint = new UIColour { IsEnabled = false };
            var tree = frame.Tree(
                "Order",
                At(0, 1, 160, 62, 40 + (order - 1) * 173, -480),
                Kit.Title(order < 7 ? $"{(CardData.Order)order}" : "No order", size: 20)
            );
            // The frame's elements are read only after Tree has been called, and the tint joins
            // the first of them before the recolourer is added. The recolourer then finds both the
            // frame and the tint in place.
            frame.frameElements[0].Object.Add(tint);
            tree.Add(
                new UIRecolourer
                {
                    colourableSkin = TrapeziumFrameSkin.Named("Colourable"),
                    trapeziumFrames = [frame],
                    uiColours = [tint],
                    Colour = order < 7 ? OrderColours.Instance[order] : null,
                }
            );
            yield return tree;
        }
    }

    /// <summary>
    /// Changes the object it is given and returns it, overwriting any placement it had. The top
    /// centre of the text is tied to the bottom centre of its parent, 4 below the edge. Since both
    /// anchors are the same point, SizeDelta is the actual size; 240 is wider than a tile of 130,
    /// so the text sticks out evenly on both sides.
    /// </summary>
    private static SceneObject Below(SceneObject text)
    {
        text.Rect.AnchorMin = new Vector2(0.5f, 0);
        text.Rect.AnchorMax = new Vector2(0.5f, 0);
        text.Rect.Pivot = new Vector2(0.5f, 1);
        text.Rect.SizeDelta = new Vector2(240, 24);
        text.Rect.AnchoredPosition = new Vector2(0, -4);
        return text;
    }
}
