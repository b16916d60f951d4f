using System.Numerics;
using CardData;
using static Engine.UI.Rects;
using static ScreenParts;

/// <summary>One row of the deck that is being built: a card's name on a strip of its art, with its copies or its cost.</summary>
public sealed class UIDeckSlot(UIDeckSlot.Style style) : Component
{
    private const int MaxIcons = 6;
    private const float Radius = 6;
    private const float FlashSeconds = 0.25f;

    private static readonly Color Ground = Color32.Parse("#120A14");

    private readonly Label cardNameText = new();
    private readonly Label cardCountText = new();
    private readonly RoundedOutline outline1 = new() { CornerRadius = Radius };
    private readonly CoverImage outline2 = new();
    private readonly CoverImage ground = new() { CornerRadius = Radius };
    private readonly CardArtImage cardImage = new() { CornerRadius = Radius };
    private readonly Image artShade = new();
    private readonly Image[] orderIcons = [.. Enumerable.Range(0, style == Style.Action ? 0 : MaxIcons).Select(static _ => new Image())];
    private readonly CoverImage flash = new() { CornerRadius = Radius, Material = Material.Additive };

    private Animator animator = null!;

    public enum Style
    {
        Hero,
        Combo,
        Action,
    }

    public CardAsset? CardAsset { get; private set; }

    /// <summary>The copies that the row stands for. At 0 it keeps showing the last number.</summary>
    public int Count
    {
        get;
        set
        {
            field = value;
            if (value != 0)
                cardCountText.Text = $"x{value}";
        }
    }

    /// <summary>Whether the player owns as many copies as the deck holds. If not, the row's texts are red.</summary>
    public bool IsOwned
    {
        get;
        set
        {
            field = value;
            cardNameText.Color = value ? Palette.Cream : Palette.Warning;
            cardCountText.Color = value ? Palette.Gold : Palette.Warning;
        }
    }

    public IReadOnlyList<Image> OrderIcons => orderIcons;

    private bool IsHero => style == Style.Hero;

    /// <summary>Declares the row at its own height. A layout group, or the caller, sets its width.</summary>
    public SceneObject Build(string name)
    {
        var height = IsHero ? 84 : 33;
        var countWidth = style == Style.Action ? 40 : 0;
        var artWidth = IsHero ? 132 : 170;
        cardImage.Shape = IsHero ? CardArtShape.Square : CardArtShape.Strip;
        cardImage.Focus = new Vector2(0.5f, IsHero ? 0.52f : 0.5f);
        outline1.Thickness = IsHero ? 2 : 1;
        var art = Picture(At(1, 0.5f, artWidth, height, x: -countWidth), cardImage);
        art.Add(Picture(Left(IsHero ? 50 : 130), artShade, Blend(Color.White, new Color(1, 1, 1, 0), isHorizontal: true)));

        var body = Picture(Fill(), ground).With(art);
        var hoverLight = body.Add(Shape(Fill(), Color.White with { A = 0.12f }, Radius)).Add(new CanvasGroup { Alpha = 0 });
        if (style == Style.Combo)
            body.Add(Shades.Edge(Right(110, 1), Shades.Side.Right, 0.7f));
        if (style == Style.Action)
        {
            cardImage.CornerRadius = 0;
            cardCountText.Font = World.Current.Get<Lettering>().Bold;
            body.Add(Kit.Text(cardCountText, Right(countWidth), 19, Palette.Gold));
        }
        body.Add(Picture(Fill(), outline1));
        body.Add(Picture(At(0, 0.5f, IsHero ? 0 : 4, height - 6, x: 1), outline2));
        body.Add(Kit.Name(cardNameText, IsHero ? FromTopLeft(12, 6, 236, 32) : Fill(13, 0, 44, 0), 20));
        foreach (var icon in orderIcons)
            body.Add(Picture(IsHero ? At(0, 0, 36, 36, y: 7) : At(1, 0.5f, 27, 27), icon));
        var flashObject = body.Add(Picture(Fill(), flash).Hidden());

        var row = Kit.Pressable(name, Center(314, height), new Button(), body);
        body.Get<UITintMulticaster>()!.broadcastList = [cardImage, artShade];
        var response = row.Get<PointerResponse>()!;
        response.Brightness = 0;
        response.ShownOnHover = hoverLight;
        response.PressDepth = 0.015f;
        row.Get<ControlSound>()!.Sound = "";
        row.Add(new LayoutElement { PreferredHeight = height });
        animator = row.Add(
            new Animator
            {
                Clips =
                [
                    new("AddToDeck")
                    {
                        Tracks = [Tracks.Drive(() => flash.Alpha, alpha => flash.Alpha = alpha, (0, 0.8f), (FlashSeconds, 0))],
                        Events = [(FlashSeconds, () => flashObject.IsActive = false)],
                    },
                ],
            }
        );
        row.Add(this);
        return row;
    }

    /// <summary>Declares a row that shows one copy of this row's card, at this row's size.</summary>
    public SceneObject BuildCopy()
    {
        var copy = new UIDeckSlot(style);
        var row = copy.Build("Dragged row");
        row.Rect.SizeDelta = this.Rect.Size;
        row.Add(Kit.Shadow(Fill(-14, -6, -14, -22))).MoveToFirst();
        copy.SetCardAsset(CardAsset);
        copy.Count = 1;
        copy.IsOwned = IsOwned;
        return row;
    }

    public void SetCardAsset(CardAsset? cardAsset)
    {
        CardAsset = cardAsset;
        cardImage.CardID = cardAsset?.id;
        if (cardAsset is not { } card)
        {
            outline1.Color = Color.Black;
            outline2.Color = Color.Black;
            return;
        }

        cardNameText.Text = card.frontFacingName;
        outline1.Color = card.IsHero || card.IsCombo ? card.order1.Colour() : card.element.Colour();
        outline2.Color = card.IsCrossOrderCombo ? card.order2.Colour() : outline1.Color;
        ground.Color = Color.Lerp(Ground, outline1.Color, IsHero ? 0.26f : 0.13f);
        artShade.Color = ground.Color;
        if (style != Style.Action)
            ShowIcons(card.GetElementIcons());
    }

    public void AddToDeckAnimation()
    {
        flash.Object.IsActive = true;
        animator.Play("AddToDeck");
    }

    protected override void OnDisabled() => flash.Object.IsActive = false;

    private void ShowIcons(Sprite[] sprites)
    {
        var count = Math.Min(sprites.Length, MaxIcons);
        foreach (var (index, icon) in orderIcons.Index())
        {
            icon.Object.IsActive = index < count;
            icon.Sprite = sprites.ElementAtOrDefault(index);
            var x = IsHero ? 10 + index * 35 : -3 - (count - 1 - index) * 24;
            icon.Rect.AnchoredPosition = icon.Rect.AnchoredPosition with { X = x };
        }
        if (!IsHero)
            cardNameText.Rect.OffsetMax = new Vector2(-10 - count * 24, 0);
    }
}
