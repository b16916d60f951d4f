using System.Numerics;

/// <summary>Builders that the board's widgets share. None of their graphics receives the pointer.</summary>
public static class BoardParts
{
    /// <summary>Height over width of a card.</summary>
    public const float CardAspect = (float)UI3DCard.Height / UI3DCard.Width;

    public static UISprites Sprites => World.Current.Get<UISprites>();

    /// <summary>
    /// Whether the board may move while nothing happens. Without a GPU that would keep the processor busy for a whole match.
    /// </summary>
    public static bool HasIdleMotion => !World.Current.Get<Screen>().IsSoftwareRendered;

    /// <summary>A fixed rectangle measured from the parent's upper left corner, with its pivot in its centre.</summary>
    public static RectPlacement InTopLeft(float x, float y, float width, float height) =>
        Anchored(new Vector2(0, 1), width, height, x + width / 2, -y - height / 2);

    /// <summary>Like <see cref="InTopLeft"/>, from the upper right corner: <paramref name="x"/> is the gap to the right edge.</summary>
    public static RectPlacement InTopRight(float x, float y, float width, float height) =>
        Anchored(Vector2.One, width, height, -x - width / 2, -y - height / 2);

    /// <summary>A fixed rectangle whose centre lies at an offset from a point of the parent.</summary>
    public static RectPlacement Anchored(Vector2 anchor, float width, float height, float x = 0, float y = 0) =>
        new()
        {
            AnchorMin = anchor,
            AnchorMax = anchor,
            SizeDelta = new Vector2(width, height),
            AnchoredPosition = new Vector2(x, y),
        };

    public static RectPlacement CardRect(float width, float x = 0, float y = 0) => Rects.Center(width, width * CardAspect, x, y);

    /// <summary>An image of a named sprite, sliced if the sprite has borders.</summary>
    public static Image Decoration(string sprite, Color? color = null) =>
        new(Sprites[sprite])
        {
            Style = ImageStyle.Sliced,
            Color = color ?? Color.White,
            ReceivesPointer = false,
        };

    public static SceneObject Place(string name, RectPlacement rect, params Component[] components) =>
        new(name) { Rect = rect, Components = components };

    public static SceneObject Picture(string sprite, RectPlacement rect, Color? color = null) =>
        Place(sprite, rect, Decoration(sprite, color));

    /// <summary>The shadow of the parent's rectangle, <paramref name="drop"/> units below it.</summary>
    public static SceneObject Shadow(float drop = 6)
    {
        // Its border is 22 wide, so the card covers the middle only up to this drop.
        const float maxCoveredDrop = 8;
        var image = Decoration("shadow", new Color(1, 1, 1, 0.85f));
        image.HasCentre = drop > maxCoveredDrop;
        return Place("Shadow", Rects.Fill(-14, drop - 14, -14, -drop - 14), image);
    }

    /// <summary>A soft light around the parent's rectangle.</summary>
    public static SceneObject Halo(Image image, float reach = 24)
    {
        // Its border is 30 wide, so a card with round corners covers the middle only up to this reach.
        const float maxCoveredReach = 24;
        image.HasCentre = reach > maxCoveredReach;
        return Place("Halo", Rects.Fill(-reach), image);
    }

    /// <summary>The mark of a picked card or hero. It is hidden at first.</summary>
    public static SceneObject Tick()
    {
        var tick = Picture("button-round", Rects.Center(64, 64));
        tick.Add(Picture("accept", Rects.Fill(12)));
        return tick.Hidden();
    }

    /// <summary>
    /// Sets brightness and saturation. Unchanged pictures use the plain shader, which is cheaper and batches with others.
    /// </summary>
    public static void SetLight(this UmBongo effect, float brightness, float saturation)
    {
        var type = brightness == 0 && saturation == 1 ? UmBongo.ShaderType.UIDefault : UmBongo.ShaderType.OverBright;
        if (effect.shadertype != type)
            effect.shadertype = type;
        effect.brightness = brightness;
        effect.colour = saturation;
    }

    /// <summary>Sets a colour, and does not draw the graphic at all while that is invisible.</summary>
    public static void ShowIn(this Graphic graphic, Color color)
    {
        graphic.Color = color;
        graphic.IsEnabled = color.A > 0;
    }

    /// <summary>A card back with rounded corners.</summary>
    public static CoverImage CardBack(float cornerRadius) => new(Sprites["back"]) { CornerRadius = cornerRadius, ReceivesPointer = false };

    /// <summary>A pill with a number, whose label is <paramref name="label"/>.</summary>
    public static SceneObject Counter(RectPlacement rect, Label label)
    {
        label.Size = rect.SizeDelta.Y * 0.64f;
        label.Font = World.Current.Get<Lettering>().Titles;
        label.Color = Palette.Cream;
        label.Alignment = TextAlignment.MiddleCenter;
        label.Wraps = false;
        label.ReceivesPointer = false;
        var counter = Picture("count", rect);
        counter.Add(Place("Number", Rects.Fill(0, -1, 0, 1), label));
        return counter;
    }

    /// <summary>Large digits or words with a dark rim, readable on any picture.</summary>
    public static Label Headline(string text, float size) =>
        new(text)
        {
            Size = size,
            Font = World.Current.Get<Lettering>().Titles,
            Color = Palette.Number,
            Style = Lettering.Rim,
            Alignment = TextAlignment.MiddleCenter,
            Wraps = false,
            IsRich = false,
            ReceivesPointer = false,
        };
}
