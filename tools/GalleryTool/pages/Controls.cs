namespace Gallery;

/// <summary>What the player presses, pulls and types into.</summary>
internal sealed class Controls : Page
{
    private Pieces pieces = null!;
    private Lettering lettering = null!;

    public override SceneObject Build()
    {
        pieces = World.Current.Get<Pieces>();
        lettering = World.Current.Get<Lettering>();
        var tabs = new ToggleGroup();
        var list = new SceneObject("Content") { Rect = Top(10 * 44), Components = [new VerticalGroup { SpreadsWidth = true }] };
        for (var i = 1; i <= 10; i++) list.Add(Row($"Deck {i}"));
        return new("Controls")
        {
            Components = [new Image(pieces["table"]), tabs],
            Children =
            [
                Button("Play", "button-play", 376, 108, 40, 40, 60, Palette.OnGold),
                Button("Gold", "button-gold", 200, 62, 40, 170, 27, Palette.OnGold),
                Button("Lacquer", "button-lacquer", 200, 62, 250, 170, 27, Palette.Cream),
                Button("Ember", "button-ember", 200, 62, 40, 244, 27, Palette.Cream),
                Button("Leaf", "button-leaf", 200, 62, 250, 244, 27, Palette.Cream),
                Button("Asleep", "button-gold", 200, 62, 40, 318, 27, Palette.OnGold, isInteractable: false),
                Panel("Settings", 490, 40, 360, 330,
                    Check("Music", 30, 80, isOn: true), Check("Hints", 190, 80, isOn: false),
                    Slider("Loudness", 30, 150), Field("Name", 30, 210), Field("Friend", 30, 266)),
                Tab("Cards", tabs, 900, true), Tab("Heroes", tabs, 1010, false), Tab("Items", tabs, 1120, false),
                Panel("", 890, 82, 350, 288, new SceneObject("List")
                {
                    Rect = Fill(20),
                    Components = [new Image { Color = Color.Clear }, new RectMask(), new ScrollView { Content = list }],
                    Children = [list],
                }),
            ],
        };
    }

    public override void Visit(Visitor visitor)
    {
        visitor.Press("Gold");
        visitor.Wait(0.2);
        visitor.TakePicture("a button held");
        visitor.Release();

        visitor.Click("Hints");
        visitor.Click("Heroes");
        visitor.Press("Knob");
        visitor.Move("Knob", 70);
        visitor.Release();
        visitor.Press("Deck 4");
        visitor.Move("Deck 1");
        visitor.Release();
        visitor.Wait(2);
        visitor.Click("Name");
        visitor.Type("Marrowby");
        visitor.TakePicture("used");
    }

    private SceneObject Button(string text, string piece, float width, float height, float x, float y, float size, Color32 color, bool isInteractable = true) => new(text)
    {
        Rect = At(0, 1, width, height, x, -y),
        Components = [new Image(pieces[piece]) { Style = ImageStyle.Sliced }, new Button { IsInteractable = isInteractable }],
        Children = [Text(text, size, color, lettering.Titles)],
    };

    private SceneObject Panel(string title, float x, float y, float width, float height, params SceneObject[] children) => new("Panel")
    {
        Rect = At(0, 1, width, height, x, -y),
        Components = [new Image(pieces["panel"]) { Style = ImageStyle.Sliced }],
        Children =
        [
            new("Title") { Rect = Top(30, 24), Components = [new Label(title) { Size = 24, Font = lettering.Titles, Color = Palette.Cream, Alignment = TextAlignment.MiddleCenter }] },
            .. children,
        ],
    };

    private SceneObject Check(string text, float x, float y, bool isOn)
    {
        var mark = new Image(pieces["check-on"]);
        return new(text)
        {
            Rect = At(0, 1, 140, 36, x, -y),
            Components = [new Image { Color = Color.Clear }, new Toggle { IsOn = isOn, Mark = mark }],
            Children =
            [
                new("Box") { Rect = At(0, 0.5f, 36, 36), Components = [new Image(pieces["check-off"])], Children = [new("Mark") { Components = [mark] }] },
                new("Text") { Rect = Fill(44, 0, 0, 0), Components = [new Label(text) { Size = 18, Color = Palette.Cream, Alignment = TextAlignment.MiddleLeft }] },
            ],
        };
    }

    private SceneObject Slider(string text, float x, float y)
    {
        var fill = new SceneObject("Fill") { Components = [new Image(pieces["bar-gold"]) { Style = ImageStyle.Sliced }] };
        var knob = new SceneObject("Knob") { Rect = Center(36, 36), Components = [new Image(pieces["knob"])] };
        return new(text)
        {
            Rect = At(0, 1, 300, 36, x, -y),
            Components = [new Image { Color = Color.Clear }, new Slider { Fill = fill, Handle = knob, Value = 0.5f }],
            Children =
            [
                new("Track")
                {
                    Rect = Fill(0, 11, 0, 11),
                    Components = [new Image(pieces["bar-track"]) { Style = ImageStyle.Sliced }],
                    Children = [new("Groove") { Rect = Fill(2), Children = [fill] }],
                },
                new("Run") { Rect = Fill(18, 0, 18, 0), Children = [knob] },
            ],
        };
    }

    private SceneObject Field(string hint, float x, float y)
    {
        var label = new Label { Size = 18, Color = Palette.Cream, Alignment = TextAlignment.MiddleLeft };
        var placeholder = new Label(hint) { Size = 18, Color = Palette.Quiet, Alignment = TextAlignment.MiddleLeft };
        return new(hint)
        {
            Rect = At(0, 1, 300, 44, x, -y),
            Components = [new Image(pieces["field"]) { Style = ImageStyle.Sliced }, new TextField { Label = label, Placeholder = placeholder, Limit = 15 }],
            Children =
            [
                new("Window")
                {
                    Rect = Fill(14, 4, 14, 4),
                    Components = [new RectMask()],
                    Children = [new("Placeholder") { Components = [placeholder] }, new("Text") { Components = [label] }],
                },
            ],
        };
    }

    private SceneObject Tab(string text, ToggleGroup group, float x, bool isOn)
    {
        var chosen = new Image(pieces["tab-chosen"]) { Style = ImageStyle.Sliced };
        var label = new Label(text) { Size = 18, Font = lettering.Titles, Color = isOn ? Palette.OnGold : Palette.Cream, Alignment = TextAlignment.MiddleCenter };
        return new(text)
        {
            Rect = At(0, 1, 110, 46, x, -40),
            Components =
            [
                new Image(pieces["tab"]) { Style = ImageStyle.Sliced },
                new Toggle { Mark = chosen, IsOn = isOn, Group = group, OnChange = on => label.Color = on ? Palette.OnGold : Palette.Cream },
            ],
            Children = [new("Chosen") { Components = [chosen] }, new("Text") { Rect = Fill(0, 4, 0, 6), Components = [label] }],
        };
    }

    private SceneObject Row(string text) => new(text)
    {
        Components = [new LayoutElement { PreferredHeight = 44 }, new Image { Color = Color.Clear }, new Button()],
        Children =
        [
            Text(text, 18, Palette.Cream, null),
            new("Line") { Rect = Bottom(1), Components = [new Image { Color = ((Color)Palette.Hairline) with { A = 0.4f } }] },
        ],
    };

    private static SceneObject Text(string text, float size, Color32 color, Font? font) => new("Text")
    {
        Components = [new Label(text) { Size = size, Color = color, Font = font, Alignment = TextAlignment.MiddleCenter }],
    };
}
