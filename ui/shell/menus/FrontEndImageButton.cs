using System.Numerics;
using static Engine.UI.Rects;

/// <summary>
/// A tall entry of a menu: a framed picture with a name plate, a caption and a badge. Its plate turns gold under the pointer.
/// </summary>
public sealed class FrontEndImageButton : Component
{
    /// <summary>A wider entry gets the heavier frame and the larger plate.</summary>
    private const float MaxSmallWidth = 300;

    private const float ClosedBrightness = 0.6f;

    private readonly Label litText = new();

    public CoverImage backgroundImage { get; init; } = new();

    public Label text { get; } = new();

    public Label subText { get; } = new();

    /// <summary>The band that holds <see cref="subText"/>.</summary>
    public SceneObject subTextDisplay { get; set; } = null!;

    public UIUnseenBadge unseenBadge { get; } = new() { unseenEntryCount = new() };

    public Button button { get; } = new();

    /// <summary>They turn grey while the entry is closed.</summary>
    public UmBongo[] imageEffects { get; set; } = [];

    public SceneObject? higlightEffect { get; set; }

    /// <summary>Tints an entry with a look of its own, such as a banner.</summary>
    public UIRecolourer? recolourer { get; set; }

    public bool Interactable
    {
        get => button.IsInteractable;
        set
        {
            button.IsInteractable = value;
            foreach (var effect in imageEffects)
            {
                effect.colour = value ? 1 : 0;
                effect.brightness = value ? 0 : ClosedBrightness - 1;
            }
        }
    }

    public bool Highlight
    {
        set => higlightEffect?.IsActive = value;
    }

    /// <summary>Declares the standard look. An entry with another look puts the same parts into a tree of its own.</summary>
    public SceneObject Build(Vector2 size)
    {
        var isLarge = size.X > MaxSmallWidth;
        var scale = isLarge ? 1 : 0.75f;
        var plateHeight = isLarge ? 76 : 58;
        var plateBottom = isLarge ? 26 : 22;

        backgroundImage.CornerRadius = 16 * scale;
        backgroundImage.ReceivesPointer = false;
        imageEffects = [new UmBongo { shadertype = UmBongo.ShaderType.OverBright, colour = 1 }];
        var picture = new SceneObject("Picture") { Rect = Fill(8 * scale), Components = [backgroundImage, imageEffects[0]] };
        var frame = Kit.Plate("frame", Fill());
        frame.Get<Image>()!.BorderScale = scale;

        higlightEffect = Kit.Halo(Fill(-14), Palette.Gold);
        higlightEffect.IsActive = false;
        subTextDisplay = new SceneObject("Caption")
        {
            Rect = At(0.5f, 0, size.X - 32, 34, y: plateBottom + plateHeight + 6),
            IsActive = false,
            Components = [new Image { Color = Color32.Parse("#0B0812D8"), ReceivesPointer = false }],
            Children = [Kit.Rule(Top(1)), Kit.Rule(Bottom(1)), Kit.Text(subText, Fill(8, 0, 8, 0), 20, Color32.Parse("#FFE2A0"))],
        };

        var lit = new SceneObject("Lit")
        {
            Rect = Fill(),
            Components = [new CanvasGroup { Alpha = 0, BlocksPointer = false }],
            Children = [NamePlate(ButtonStyle.Gold, litText, Palette.OnGold)],
        };
        var plate = NamePlate("door", text, Palette.Cream);
        var body = new SceneObject("Body")
        {
            Rect = Fill(),
            Children =
            [
                Kit.Shadow(Fill(-12, -6, -12, -20)),
                higlightEffect,
                picture,
                Shades.Edge(Between(Vector2.Zero, new Vector2(1, 0.34f), new Vector2(10), new Vector2(-10, 0)), Shades.Side.Bottom, 0.95f),
                frame,
                plate,
                lit,
                subTextDisplay,
                Kit.Badge(At(1, 1, 36, 36, 2, 2), unseenBadge),
            ],
        };
        var entry = Kit.Pressable("Entry", Center(size.X, size.Y), button, body);
        body.Get<UITintMulticaster>()!.broadcastList = [frame.Get<Image>()!, plate.Get<Image>()!, text];
        var response = entry.Get<PointerResponse>()!;
        response.HoverScale = 1.04f;
        response.PressDepth = 0.02f;
        response.ShownOnHover = lit.Get<CanvasGroup>();
        response.HiddenOnHover = plate.Get<Image>();
        entry.Add(this);
        return entry;

        SceneObject NamePlate(string sprite, Label label, Color color)
        {
            var title = Kit.Title(label, Fill(plateHeight * 0.4f, 0, plateHeight * 0.4f, 2), isLarge ? 36 : size.X * 0.09f, color);
            label.Wraps = false;
            return Kit.Plate(sprite, At(0.5f, 0, size.X * 0.86f, plateHeight, y: plateBottom), title);
        }
    }

    public void AddOnClickHandler(Action onClickHandler) => button.Clicked += onClickHandler;

    protected override void OnLateUpdate() => litText.Text = text.Text;
}
