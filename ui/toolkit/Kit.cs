/// <summary>
/// The dressed controls of the game, for the trees of its screens. Behaviour comes from the component that is handed in;
/// here it gets its carved pieces.
/// </summary>
public static class Kit
{
    /// <summary>A button that sleeps is dark, but whole: through a faint one the ground would show, and its letters be lost.</summary>
    private static readonly ControlColors Tints = ControlColors.Usual with { Hovered = Color.White, Disabled = new(0.55f, 0.55f, 0.55f) };

    private static UISprites UISprites => World.Current.Get<UISprites>();

    private static Lettering Lettering => World.Current.Get<Lettering>();

    /// <summary>Text to be read. Titles, buttons and numbers are set in <see cref="Title"/>.</summary>
    public static SceneObject Text(
        string text,
        RectPlacement? rect = null,
        float size = 18,
        Color? color = null,
        TextAlignment alignment = TextAlignment.MiddleCenter
    ) =>
        new(text)
        {
            Rect = rect ?? Rects.Fill(),
            Components =
            [
                new Label(text)
                {
                    Size = size,
                    Color = color ?? Palette.Cream,
                    Alignment = alignment,
                    ReceivesPointer = false,
                },
            ],
        };

    public static SceneObject Title(
        string text,
        RectPlacement? rect = null,
        float size = 24,
        Color? color = null,
        TextAlignment alignment = TextAlignment.MiddleCenter
    )
    {
        var edge = new UIShadow3D { effectColor = Palette.GoldLight, effectDistance = new(0, -MathF.Ceiling(size / 30), 0) };
        var title = new SceneObject(text)
        {
            Rect = rect ?? Rects.Fill(),
            Components =
            [
                new Label(text)
                {
                    Size = size,
                    Font = Lettering.Titles,
                    Alignment = alignment,
                    ReceivesPointer = false,
                },
                edge,
            ],
        };
        Carve(title, color ?? Palette.Cream);
        return title;
    }

    public static SceneObject Icon(string piece, RectPlacement rect) =>
        new(piece) { Rect = rect, Components = [new Image(UISprites[piece]) { KeepsAspect = true, ReceivesPointer = false }] };

    /// <summary>A piece that stretches over its rectangle, with what stands on it.</summary>
    public static SceneObject Plate(string piece, RectPlacement rect, params SceneObject[] children) =>
        new(piece)
        {
            Rect = rect,
            Components = [new Image(UISprites[piece]) { Style = ImageStyle.Sliced }],
            Children = children,
        };

    public static SceneObject Panel(string title, RectPlacement rect, params SceneObject[] children) =>
        Plate("panel", rect, [Title(title, Rects.Top(30, 24)), .. children]);

    /// <summary>A screen has one golden button at most, the next useful action.</summary>
    public static SceneObject Button(string text, RectPlacement rect, Button button, string piece = "button-lacquer", float size = 27)
    {
        var isGold = piece is "button-gold" or "button-play";
        return Pressable(
            text,
            rect,
            button,
            Plate(piece, Rects.Fill(), Title(text, size: size, color: isGold ? Palette.OnGold : Palette.Cream))
        );
    }

    /// <summary>A round button with a sign on it.</summary>
    public static SceneObject RoundButton(string icon, RectPlacement rect, Control button, string piece = "button-round") =>
        Pressable(icon, rect, button, Plate(piece, Rects.Fill(), Icon(icon, Rects.Fill(rect.SizeDelta.X * 0.2f))));

    /// <summary>A box that is ticked, with its words beside it.</summary>
    public static SceneObject Check(string text, RectPlacement rect, Toggle toggle)
    {
        var mark = new Image(UISprites["check-on"]);
        toggle.Mark = mark;
        return new(text)
        {
            Rect = rect,
            Components = [new UIEmptyImage(), toggle],
            Children =
            [
                new("Box")
                {
                    Rect = Rects.At(0, 0.5f, 36, 36),
                    Components = [new Image(UISprites["check-off"])],
                    Children = [new("Mark") { Components = [mark] }],
                },
                Text(text, Rects.Fill(44, 0, 0, 0), alignment: TextAlignment.MiddleLeft),
            ],
        };
    }

    /// <summary>One of several leaves; the lit one is golden.</summary>
    public static SceneObject Tab(string text, RectPlacement rect, Toggle toggle)
    {
        var chosen = new Image(UISprites["tab-chosen"]) { Style = ImageStyle.Sliced };
        toggle.Mark = chosen;
        return new(text)
        {
            Rect = rect,
            Components = [new Image(UISprites["tab"]) { Style = ImageStyle.Sliced }, toggle],
            Children = [new("Chosen") { Components = [chosen] }, OnToggle(toggle, Title(text, Rects.Fill(0, 6, 0, 0), 18))],
        };
    }

    /// <summary>Two answers side by side, the chosen one in gold.</summary>
    public static SceneObject Switch(string yes, string no, RectPlacement rect, UIToggleSwitch it)
    {
        it._positiveToggle.Group = it._toggleGroup;
        it._negativeToggle.Group = it._toggleGroup;
        return new("Switch")
        {
            Rect = rect,
            Components = [new Image(UISprites["pill"]) { Style = ImageStyle.Sliced }, it._toggleGroup, it],
            Children = [Side(yes, it._positiveToggle, 0), Side(no, it._negativeToggle, 0.5f)],
        };

        static SceneObject Side(string text, Toggle toggle, float left)
        {
            // The bar is made for a height of 12. Enlarged, it keeps its round ends.
            const float height = 34,
                margin = 5,
                scale = height / 12;
            var rect = Rects.Between(new(0.5f - 0.5f / scale), new(0.5f + 0.5f / scale), new(margin / scale), new(-margin / scale));
            rect.LocalScale = new(scale);
            var chosen = Plate("bar-gold", rect);
            toggle.Mark = chosen.Get<Image>();
            return new(text)
            {
                Rect = Rects.Stretch(0.5f, left: left),
                Components = [new UIEmptyImage(), toggle],
                Children = [chosen, OnToggle(toggle, Title(text, size: 18))],
            };
        }
    }

    /// <summary>A groove that fills with gold up to the knob.</summary>
    /// <param name="rect">Its height is that of the knob, so take 36.</param>
    public static SceneObject Slider(string name, RectPlacement rect, Slider slider)
    {
        slider.Fill = Plate("bar-gold", Rects.Fill());
        slider.Handle = new SceneObject("Knob") { Rect = Rects.Center(36, 36), Components = [new Image(UISprites["knob"])] };
        return new(name)
        {
            Rect = rect,
            Components = [new UIEmptyImage(), slider],
            Children =
            [
                Plate("bar-track", Rects.Fill(0, 11, 0, 11), new SceneObject("Groove") { Rect = Rects.Fill(2), Children = [slider.Fill] }),
                new("Run") { Rect = Rects.Fill(18, 0, 18, 0), Children = [slider.Handle] },
            ],
        };
    }

    /// <summary>A window onto something larger that the player moves behind it.</summary>
    public static SceneObject Scroll(string name, RectPlacement rect, ScrollView view) =>
        new(name)
        {
            Rect = rect,
            Components = [new UIEmptyImage(), new RectMask(), view],
            Children = [view.Content],
        };

    /// <summary>A line to write on, with a hint while it is empty.</summary>
    public static SceneObject Field(string hint, RectPlacement rect, TextField field)
    {
        var placeholder = Text(hint, color: Palette.Quiet, alignment: TextAlignment.MiddleLeft);
        field.Placeholder = placeholder.Get<Label>();
        field.Label.Size = 18;
        field.Label.Color = Palette.Cream;
        field.Label.Alignment = TextAlignment.MiddleLeft;
        return new(hint)
        {
            Rect = rect,
            Components = [new Image(UISprites["field"]) { Style = ImageStyle.Sliced }, field],
            Children =
            [
                new("Window")
                {
                    Rect = Rects.Fill(14, 4, 14, 4),
                    Components = [new RectMask()],
                    Children = [placeholder, new("Text") { Components = [field.Label] }],
                },
            ],
        };
    }

    private static SceneObject Pressable(string name, RectPlacement rect, Control control, SceneObject body)
    {
        (control.Target, control.Colors) = (body.Get<Image>()!, Tints);
        control.Target.ReceivesPointer = false;
        body.Add(new UITintMulticaster { broadcastList = [.. body.Children.Select(static child => child.Get<Graphic>()!)] });
        return new(name)
        {
            Rect = rect,
            Components = [new UIEmptyImage(), control, new PointerResponse { Body = body }],
            Children = [body],
        };
    }

    /// <summary>Letters are cut like all else: dark ones into gold, where their lower edge catches the light; bright ones stand out.</summary>
    private static void Carve(SceneObject title, Color color)
    {
        var label = title.Get<Label>()!;
        var isCutIn = color == Palette.OnGold;
        label.Color = color;
        label.Style = isCutIn ? default : Lettering.Shadow;
        title.Get<UIShadow3D>()!.IsEnabled = isCutIn;
    }

    private static SceneObject OnToggle(Toggle toggle, SceneObject label)
    {
        label.Add(new ToggleText { Toggle = toggle });
        return label;
    }

    /// <summary>Dark letters on the gold of a toggle that is lit, faint ones where it cannot be pressed.</summary>
    private sealed class ToggleText : Component
    {
        public Toggle? Toggle;

        protected override void OnUpdate() =>
            Carve(
                Object,
                Toggle switch
                {
                    { IsOn: true } => Palette.OnGold,
                    { IsInteractable: false } => ((Color)Palette.Quiet) with { A = 0.5f },
                    _ => Palette.Cream,
                }
            );
    }
}
