using System.Numerics;

// Displays of values and states, which take no input.
public static partial class Kit
{
    /// <summary>A bar that shows the value of <paramref name="progress"/>, normally 16 high. The player cannot move it.</summary>
    /// <param name="fill">"bar-gold", "bar-green", "bar-red", "bar-violet", or "bar-plain" for one that is tinted.</param>
    public static SceneObject ProgressBar(RectPlacement rect, Slider progress, string fill = "bar-gold")
    {
        progress.IsInteractable = false;
        progress.Colors = null;
        progress.Fill = Decoration(fill, Rects.Fill());
        var groove = new SceneObject("Groove") { Rect = Rects.Fill((FixedHeight(rect) ?? 16) * 0.16f), Children = [progress.Fill] };
        return new("Progress")
        {
            Rect = rect,
            Components = [progress],
            Children = [Decoration("bar-track", Rects.Fill(), groove)],
        };
    }

    /// <summary>The amount of a currency, 38 high.</summary>
    /// <param name="add">Shown as a gold plus at the right end, for a way to get more.</param>
    public static SceneObject CurrencyPill(string icon, RectPlacement rect, Label amount, Button? add = null)
    {
        amount.Font = Lettering.Bold;
        var text = OneLine(Text(amount, Rects.Fill(38, 0, add is null ? 12 : 36, 0), 19));
        var pill = Plate("pill", rect, Icon(icon, Rects.At(0, 0.5f, 42, 42, x: -4)), text);
        pill.Name = icon;
        pill.Get<Image>()!.Color = new Color(0.8f, 0.8f, 0.8f);
        if (add is not null)
        {
            var plus = pill.Add(RoundButton("add", Rects.At(1, 0.5f, 32, 32, x: -3), add, "button-round-gold"));
            plus.Children[0].Children[0].Get<Image>()!.Color = Color32.Parse("#3C1A08");
        }
        return pill;
    }

    /// <summary>A currency icon and an amount, centred in the rectangle. The icon is as high as the rectangle.</summary>
    public static SceneObject Price(RectPlacement rect, PriceView price)
    {
        var height = FixedHeight(rect) ?? 32;
        price.Icon.KeepsAspect = true;
        price.Icon.ReceivesPointer = false;
        price.Amount.Font = Lettering.Bold;
        return new("Price")
        {
            Rect = rect,
            Components = [price],
            Children =
            [
                new("Currency") { Rect = Rects.Center(height, height), Components = [price.Icon] },
                OneLine(Text(price.Amount, Rects.Center(0, height), height * 0.7f)),
                OneLine(Text(price.FormerAmount, Rects.Center(0, height), height * 0.56f, Palette.Quiet)),
            ],
        };
    }

    /// <summary>A red disc with a count, normally 28 × 28. It is hidden until <see cref="UIUnseenBadge.BadgeCount"/> is above 0.</summary>
    public static SceneObject Badge(RectPlacement rect, UIUnseenBadge badge)
    {
        var size = FixedHeight(rect) ?? 28;
        badge.unseenEntryCount.Font = Lettering.Bold;
        var disc = Icon("badge", rect);
        disc.Add(OneLine(Text(badge.unseenEntryCount, Rects.Fill(size * 0.17f), size * 0.56f)));
        disc.Add(badge).BadgeCount = badge.BadgeCount;
        return disc;
    }

    /// <summary>A small dark plate with a number, such as the count on a deck or below a card; normally 26 to 30 high.</summary>
    public static SceneObject Count(RectPlacement rect, Label count)
    {
        count.Font = Lettering.Bold;
        return Decoration("count", rect, OneLine(Text(count, Rects.Fill(6, 0, 6, 0), (FixedHeight(rect) ?? 26) * 0.62f)));
    }

    /// <summary>A ribbon with a word, such as "NEW"; normally 34 high.</summary>
    /// <param name="style">"tag-red", "tag-green", "tag-violet" or "tag-dark".</param>
    public static SceneObject Tag(Label text, RectPlacement rect, string style = "tag-red")
    {
        var height = FixedHeight(rect) ?? 34;
        text.Font = Lettering.Bold;
        return Decoration(style, rect, OneLine(Text(text, Rects.Fill(height / 2, 0, height / 2, 0), height / 2), capitals: true));
    }

    /// <summary>
    /// A round portrait in a gold ring. Pass a <see cref="CardArtImage"/> for card art, or a <see cref="CoverImage"/> for any
    /// sprite.
    /// </summary>
    public static SceneObject Avatar(RectPlacement rect, CoverImage portrait)
    {
        (portrait as CardArtImage)?.Shape = CardArtShape.Avatar;
        portrait.CornerRadius = float.MaxValue;
        portrait.ReceivesPointer = false;
        var ground = new CoverImage
        {
            CornerRadius = float.MaxValue,
            Color = Palette.PanelLight,
            ReceivesPointer = false,
        };
        return new("Avatar")
        {
            Rect = rect,
            Children =
            [
                new("Ground")
                {
                    Rect = Rects.Stretch(0.88f, 0.88f, 0.06f, 0.06f),
                    Components = [ground],
                    Children = [new("Portrait") { Components = [portrait] }],
                },
                Icon("avatar-ring", Rects.Fill()),
            ],
        };
    }

    /// <summary>A turning ring for something that takes a while, normally 56 × 56.</summary>
    public static SceneObject Spinner(RectPlacement rect)
    {
        var ring = new Image(World.Current.Get<KitSprites>().SpinnerRing) { Color = Palette.Gold, ReceivesPointer = false };
        return new("Spinner")
        {
            Rect = rect,
            Children =
            [
                new("Ring") { Rect = Rects.Fill(), Components = [ring, new Spinner()] },
                Icon("mark", Rects.Stretch(0.5f, 0.5f, 0.25f, 0.25f)),
            ],
        };
    }

    /// <summary>
    /// What a list shows while it has no entries: a dim icon, a heading, and a hint at how to fill it. It needs about 170 units
    /// of height.
    /// </summary>
    public static SceneObject EmptyState(RectPlacement rect, string icon, string heading, string hint = "")
    {
        var sign = Icon(icon, Rects.Center(64, 64, y: 50));
        sign.Get<Image>()!.Alpha = 0.55f;
        return new("Empty state")
        {
            Rect = rect,
            Children =
            [
                sign,
                Title(heading, Band(-20, 14), 26),
                Text(new Label(hint) { Balances = true }, Band(-76, -24), 18, Palette.Quiet, TextAlignment.UpperCenter),
            ],
        };

        static RectPlacement Band(float bottom, float top) =>
            Rects.Between(new Vector2(0, 0.5f), new Vector2(1, 0.5f), new Vector2(16, bottom), new Vector2(-16, top));
    }
}
