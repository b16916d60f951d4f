using System.Numerics;

/// <summary>
/// Declares the parts that screens are made of, in the game's look. A method that takes a component dresses it, so a screen
/// keeps a field only for what it changes later. This file holds text and decoration.
/// </summary>
public static partial class Kit
{
    /// <summary>Text that does not fit shrinks down to this share of its size.</summary>
    private const float SmallestTextShare = 0.4f;

    private const float CapitalsTracking = 0.045f;

    private static readonly GlyphStyle GiltEdge = new()
    {
        OutlineWidth = 0.025f,
        OutlineColor = Color32.Parse("#3A1806"),
        ShadowOffset = new Vector2(0, -0.08f),
        ShadowBlur = 0.09f,
        ShadowColor = new Color32(0, 0, 0),
    };

    private static UISprites UISprites => World.Current.Get<UISprites>();

    private static Lettering Lettering => World.Current.Get<Lettering>();

    /// <summary>
    /// Text to be read. It wraps, shrinks to fit, and shows tags as they are written, so it is safe for names of players.
    /// </summary>
    public static SceneObject Text(
        string text,
        RectPlacement? rect = null,
        float size = 18,
        Color? color = null,
        TextAlignment alignment = TextAlignment.MiddleCenter
    ) => Text(new Label(text), rect, size, color, alignment);

    /// <inheritdoc cref="Text(string, RectPlacement?, float, Color?, TextAlignment)"/>
    public static SceneObject Text(
        Label label,
        RectPlacement? rect = null,
        float size = 18,
        Color? color = null,
        TextAlignment alignment = TextAlignment.MiddleCenter
    )
    {
        label.Size = size;
        label.SmallestSize = size * SmallestTextShare;
        label.Color = color ?? Palette.Cream;
        label.Alignment = alignment;
        label.IsRich = false;
        label.ReceivesPointer = false;
        return new(label.Text.Length > 0 ? label.Text : "Text") { Rect = rect ?? Rects.Fill(), Components = [label] };
    }

    /// <summary>Text that obeys tags such as &lt;b&gt;. Pass what players wrote through <see cref="RichText.Escape"/>.</summary>
    public static SceneObject Markup(
        Label label,
        RectPlacement? rect = null,
        float size = 18,
        Color? color = null,
        TextAlignment alignment = TextAlignment.MiddleCenter
    )
    {
        var text = Text(label, rect, size, color, alignment);
        label.IsRich = true;
        return text;
    }

    /// <summary>A heading or a number in the heavy display font.</summary>
    public static SceneObject Title(
        string text,
        RectPlacement? rect = null,
        float size = 24,
        Color? color = null,
        TextAlignment alignment = TextAlignment.MiddleCenter
    ) => Title(new Label(text), rect, size, color, alignment);

    /// <inheritdoc cref="Title(string, RectPlacement?, float, Color?, TextAlignment)"/>
    public static SceneObject Title(
        Label label,
        RectPlacement? rect = null,
        float size = 24,
        Color? color = null,
        TextAlignment alignment = TextAlignment.MiddleCenter
    )
    {
        var title = Text(label, rect, size, color, alignment);
        label.Font = Lettering.Titles;
        title.Add(new UIShadow3D { effectColor = Palette.GoldLight, effectDistance = new(0, -MathF.Ceiling(size / 30), 0) });
        SetTitleColor(label, label.Color);
        return title;
    }

    /// <summary>The name of a player, card or deck, on one line.</summary>
    public static SceneObject Name(
        Label label,
        RectPlacement? rect = null,
        float size = 24,
        TextAlignment alignment = TextAlignment.MiddleLeft
    )
    {
        label.Font = Lettering.Names;
        label.Style = Lettering.Shadow;
        label.Wraps = false;
        label.Truncates = true;
        return Text(label, rect, size, alignment: alignment);
    }

    /// <summary>The title of a screen or a dialog: capitals that run from ivory to amber.</summary>
    public static SceneObject Gilt(
        Label label,
        RectPlacement? rect = null,
        float size = 32,
        TextAlignment alignment = TextAlignment.MiddleCenter
    )
    {
        var title = OneLine(Text(label, rect, size, Color.White, alignment), capitals: true);
        label.Font = Lettering.Titles;
        label.Style = GiltEdge;
        title.Add(new UIGradient { m_ColourGradient = Gradient.Between(Color32.Parse("#DE8E20"), Color32.Parse("#FFFFD8")) });
        return title;
    }

    public static SceneObject Icon(string sprite, RectPlacement rect) =>
        new(sprite) { Rect = rect, Components = [new Image(UISprites[sprite]) { KeepsAspect = true, ReceivesPointer = false }] };

    /// <summary>A sliced sprite stretched over its rectangle, with what stands on it.</summary>
    public static SceneObject Plate(string sprite, RectPlacement rect, params SceneObject[] children) =>
        new(sprite)
        {
            Rect = rect,
            Components = [Sliced(sprite)],
            Children = children,
        };

    /// <summary>The ordinary panel, with a heading.</summary>
    public static SceneObject Panel(string title, RectPlacement rect, params SceneObject[] children) =>
        Plate("panel", rect, [Title(title, Rects.Top(30, 24)), .. children]);

    /// <summary>The ornate panel of whatever calls for attention: dialogs, popovers, lessons.</summary>
    /// <param name="crest">The icon in the crest on its top edge, or null for no crest.</param>
    /// <param name="scale">Of the frame and the crest: 1 for dialogs, 0.8 for smaller panels.</param>
    public static SceneObject OrnatePanel(RectPlacement rect, string? crest, float scale, params SceneObject[] children)
    {
        var frame = Sliced("frame");
        frame.BorderScale = scale;
        frame.ReceivesPointer = false;
        var panel = new SceneObject("Panel")
        {
            Rect = rect,
            Children =
            [
                Shadow(Rects.Fill(-14, -10, -14, -20)),
                new("Ground") { Rect = Rects.Fill(10 * scale), Components = [new Image(World.Current.Get<KitSprites>().PanelGround)] },
                new("Frame") { Rect = Rects.Fill(), Components = [frame] },
            ],
        };
        if (crest is not null)
        {
            var wings = panel.Add(Icon("crest", Rects.At(0.5f, 1, 240 * scale, 64 * scale, y: 28 * scale)));
            wings.Add(Icon(crest, Rects.Center(38 * scale, 38 * scale, y: -2 * scale)));
        }
        foreach (var decoration in panel.Children)
            decoration.Add(new LayoutElement { IgnoresLayout = true });
        foreach (var child in children)
            panel.Add(child);
        return panel;
    }

    /// <summary>A gold hairline that fades out at both ends. Give it a height of 1.</summary>
    public static SceneObject Rule(RectPlacement rect) =>
        new("Rule")
        {
            Rect = rect,
            Components =
            [
                new Hairline
                {
                    Sprite = World.Current.Get<KitSprites>().Rule,
                    Color = Palette.Hairline,
                    ReceivesPointer = false,
                },
            ],
        };

    /// <summary>A soft round light that adds to what lies behind it.</summary>
    public static SceneObject Glow(RectPlacement rect, Color color) =>
        new("Glow")
        {
            Rect = rect,
            Components =
            [
                new Image(UISprites["glow"])
                {
                    Color = color,
                    Material = Material.Additive,
                    ReceivesPointer = false,
                },
            ],
        };

    /// <summary>A soft shadow. Its edge takes about 16 units, so make it that much larger than what casts it.</summary>
    public static SceneObject Shadow(RectPlacement rect)
    {
        var shadow = Decoration("shadow", rect);
        shadow.Get<Image>()!.Alpha = 0.6f;
        return shadow;
    }

    /// <summary>A coloured halo to lay behind a card or a tile. Its edge takes about 18 units.</summary>
    public static SceneObject Halo(RectPlacement rect, Color color)
    {
        var halo = Decoration("outline-card", rect);
        halo.Get<Image>()!.Color = color;
        return halo;
    }

    /// <summary>
    /// Colours a <see cref="Title(Label, RectPlacement?, float, Color?, TextAlignment)"/>. Dark letters on gold get a lit lower
    /// edge, others a shadow.
    /// </summary>
    internal static void SetTitleColor(Label title, Color color)
    {
        var isOnGold = color == Palette.OnGold;
        title.Color = color;
        title.Style = isOnGold ? default : Lettering.Shadow;
        title.Object.Get<UIShadow3D>()?.IsEnabled = isOnGold;
    }

    private static SceneObject OneLine(SceneObject text, bool capitals = false)
    {
        var label = text.Get<Label>()!;
        label.Wraps = false;
        label.IsAllCaps = capitals;
        label.Tracking = capitals ? CapitalsTracking : 0;
        return text;
    }

    /// <summary>A sliced sprite that lets the pointer through.</summary>
    private static SceneObject Decoration(string sprite, RectPlacement rect, params SceneObject[] children)
    {
        var plate = Plate(sprite, rect, children);
        plate.Get<Image>()!.ReceivesPointer = false;
        return plate;
    }

    /// <summary>A sprite without a top and bottom border is a strip: its ends keep their shape at any height.</summary>
    private static Image Sliced(string name)
    {
        var sprite = UISprites[name];
        var isStrip = sprite.Border.Vertical == 0 || name is "pill" or "count" or "bar-track";
        return new Image(sprite) { Style = ImageStyle.Sliced, ScalesBordersWithHeight = isStrip };
    }
}
