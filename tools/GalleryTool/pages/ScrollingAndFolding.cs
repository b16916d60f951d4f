namespace Gallery;

/// <summary>Pages that settle, lists that glide to an element, parts that fold, and rows that spread.</summary>
internal sealed class ScrollingAndFolding : Page
{
    public override SceneObject Build() =>
        new("Scrolling and folding")
        {
            Components = [new Image { Color = Palette.Panel }],
            Children =
            [
                Pages(),
                List(),
                Folds(),
                Row("Wide", 40, "Cards", "Heroes", "Items"),
                Row("Full", 660, "Astral cards", "Dread heroes", "Mountain items", "Nature"),
                Small(),
            ],
        };

    public override void Visit(Visitor visitor)
    {
        visitor.Wait(0.1);
        visitor.Press("Storm/Row/3");
        visitor.Move("Storm/Row/3", -150);
        visitor.Release();
        visitor.Wait(1);
        visitor.Click("Items/Head");
        visitor.Click("Deck 17?");
        visitor.Press("Storm/Row/7");
        visitor.Move("Storm/Row/7", 0, -100);
        visitor.TakePicture("on the way");
        visitor.Release();
        visitor.Wait(2);
        visitor.TakePicture("settled");
    }

    /// <summary>Each page is a row that moves sideways.</summary>
    private static SceneObject Pages()
    {
        string[] orders = ["storm", "nature", "mountain", "dread"];
        var pages = new SceneObject("Pages")
        {
            Rect = Bottom(orders.Length * 170),
            Components = [new VerticalGroup { SpreadsWidth = true, SpreadsHeight = true }],
        };
        var view = new SceneObject("Pager")
        {
            Rect = At(0, 1, 380, 170, 40, -40),
            Components = [new RectMask()],
            Children = [pages],
        };
        var pager = view.Add(
            new SnapScroller
            {
                content = pages,
                viewport = view,
                m_maxchunks = orders.Length,
            }
        );
        foreach (var order in orders.Reverse())
        {
            var row = new SceneObject("Row")
            {
                Rect = Left(8 * 110),
                Components =
                [
                    new HorizontalGroup
                    {
                        Padding = 5,
                        Spacing = 10,
                        SpreadsHeight = true,
                    },
                ],
            };
            for (var i = 1; i <= 8; i++)
                row.Add(
                    new SceneObject($"{i}")
                    {
                        Components = [new LayoutElement { PreferredWidth = 100 }],
                        Children = [new("Pack") { Components = [new Image(UISprites[$"pack-{order}"]) { KeepsAspect = true }] }],
                    }
                );
            var scroll = new ScrollView
            {
                Content = row,
                IsHorizontal = true,
                IsVertical = false,
            };
            pages.Add(
                new SceneObject(char.ToUpperInvariant(order[0]) + order[1..])
                {
                    Components = [new UIEmptyImage(), scroll, new UINestedScrollView { m_ScrollRectX = scroll, m_ScrollRectY = pager }],
                    Children = [row],
                }
            );
        }
        return view;
    }

    private static SceneObject List()
    {
        var content = new SceneObject("Content") { Rect = Top(24 * 40), Components = [new VerticalGroup { SpreadsWidth = true }] };
        for (var i = 1; i <= 24; i++)
            content.Add(
                new SceneObject($"Row {i}")
                {
                    Components = [new LayoutElement { PreferredHeight = 40 }],
                    Children = [Kit.Text($"Deck {i}", color: i == 17 ? Palette.Hairline : null)],
                }
            );
        var list = Kit.Scroll("List", Fill(14, 14, 14, 70), new ScrollView { Content = content });
        var nudger = list.Add(new ScrollNudger());
        return Kit.Plate(
            "panel",
            At(0, 1, 340, 330, 460, -40),
            list,
            Kit.Button(
                "Deck 17?",
                At(0.5f, 0, 180, 50, 0, 12),
                new Button { OnClick = () => nudger.ScrollTo(content.Children[16]) },
                size: 20
            )
        );
    }

    private static SceneObject Folds()
    {
        var list = new SceneObject("Folds") { Rect = Fill(14), Components = [new VerticalGroup { SpreadsWidth = true, Spacing = 4 }] };
        foreach (var (title, lines) in new[] { ("Heroes", 2), ("Items", 3), ("Buffs", 4) })
        {
            var content = new SceneObject("Content")
            {
                Rect = Top(0),
                Components = [new VerticalGroup { SpreadsWidth = true }, new SizeFitter { Height = Fit.Preferred }],
            };
            for (var i = 1; i <= lines; i++)
                content.Add(
                    new SceneObject("Line")
                    {
                        Components = [new LayoutElement { PreferredHeight = 30 }],
                        Children = [Kit.Text($"{title} {i}", Fill(44, 0, 0, 0), 16, Palette.Quiet, TextAlignment.MiddleLeft)],
                    }
                );
            var sign = Kit.Icon("next", Fill());
            sign.Rect.LocalRotation = Quaternion.FromEuler(0, 0, 90);
            var arrow = new SceneObject("Arrow")
            {
                Rect = Between(new(0, 0.5f), new(0, 0.5f), new(10, -11), new(32, 11)),
                Children = [sign],
            };
            var room = new LayoutElement();
            var fold = new UIAutoResizingLayoutElement
            {
                content = content,
                layoutElement = room,
                foldoutArrow = arrow,
                showByDefault = title == "Heroes",
            };
            list.Add(
                new SceneObject(title)
                {
                    Components = [new VerticalGroup { SpreadsWidth = true }],
                    Children =
                    [
                        new("Head")
                        {
                            Components =
                            [
                                new LayoutElement { PreferredHeight = 36 },
                                new Image { Color = Palette.PanelLight },
                                new Button { OnClick = fold.Toggle },
                            ],
                            Children = [arrow, Kit.Title(title, Fill(44, 0, 0, 0), 18, alignment: TextAlignment.MiddleLeft)],
                        },
                        new("Body") { Components = [room, new RectMask(), fold], Children = [content] },
                    ],
                }
            );
        }
        return Kit.Plate("panel", At(0, 1, 400, 330, 840, -40), list);
    }

    /// <summary>A row of buttons whose spare width is shared by the spacers around them.</summary>
    private static SceneObject Row(string name, float x, params string[] texts)
    {
        var group = new HorizontalGroup { Spacing = 10, SpreadsHeight = true };
        var spacers = new LayoutElement[texts.Length + 1];
        var buttons = new List<UIHorizontalLayoutForceMaxSize.ButtonComponents>();
        var row = new SceneObject(name) { Rect = Fill(6), Components = [group] };
        for (var i = 0; i <= texts.Length; i++)
        {
            row.Add(new SceneObject("Gap") { Components = [spacers[i] = new LayoutElement()] });
            if (i == texts.Length)
                break;
            var text = Kit.Title(texts[i], size: 20);
            text.Get<Label>()!.Wraps = false;
            var margin = new HorizontalGroup { Padding = new(16, 0, 16, 0), SpreadsHeight = true };
            buttons.Add(new(text.Get<Label>()!, margin));
            row.Add(
                new SceneObject("Button")
                {
                    Components = [new Image(UISprites["pill"]) { Style = ImageStyle.Sliced }, margin],
                    Children = [text],
                }
            );
        }
        row.Add(
            new UIHorizontalLayoutForceMaxSize
            {
                m_HorizontalSpacing = group,
                m_BufferLayout = spacers,
                m_ButtonComponents = [.. buttons],
            }
        );
        return Kit.Plate("field", At(0, 1, 580, 54, x, -418), row);
    }

    /// <summary>The same layout in ever smaller windows.</summary>
    private static SceneObject Small()
    {
        var windows = new SceneObject("Windows") { Rect = At(0, 1, 1200, 200, 40, -500) };
        foreach (var (x, width, height) in new[] { (0, 460, 200), (480, 300, 200), (800, 200, 130), (1020, 100, 100) })
        {
            windows.Add(
                new SceneObject("Window")
                {
                    Rect = At(0, 1, width, height, x),
                    Components = [new Image { Color = Palette.Table }],
                    Children =
                    [
                        Kit.Panel(
                            "At least 400 by 160",
                            new(),
                            Kit.Button("Gold", At(0.5f, 0, 200, 62, 0, 24), new Button(), "button-gold")
                        ),
                    ],
                }
            );
            windows
                .Children[^1]
                .Children[0]
                .Add(
                    new UICanvasChildScaler
                    {
                        minWidth = 400,
                        minHeight = 160,
                        addPixelsToAxesSeparately = false,
                    }
                );
        }
        return windows;
    }
}
