using System.Numerics;
using CardData;
using static Engine.UI.Rects;
using static Engine.UI.Tracks;

/// <summary>The look of an entry of the practice menu: a hanging banner with a hero, and the deck that beating them wins.</summary>
internal sealed class OpponentBanner : Component
{
    public static readonly Vector2 Size = new(202, 578);

    private const float Middle = 101;
    private const float UnrollSeconds = 0.35f;

    private readonly CardArtImage art = new()
    {
        Shape = CardArtShape.Whole,
        Zoom = 1.15f,
        Focus = new Vector2(0.5f, 0.56f),
    };
    private readonly CoverImage[] backs = [new(), new(), new()];
    private readonly Image shield = new() { KeepsAspect = true };
    private readonly Image prize = new() { KeepsAspect = true };
    private Animator animator = null!;

    public SceneObject Build()
    {
        var tint = new UIColour();
        var entry = new FrontEndImageButton { recolourer = new UIRecolourer { uiColours = [tint] } };
        var cloth = Kit.Icon("banner-cloth", Fill());
        cloth.Add(tint);
        var halo = Kit.Halo(FromTopLeft(-5, -2, 212, 500), Color32.Parse("#FFB040"));
        var lit = halo.Add(new CanvasGroup { Alpha = 0 });
        entry.subTextDisplay = Kit.Text(entry.subText, Around(Middle, 290, 180, 30));
        var badge = new SceneObject("Prize")
        {
            Rect = Around(Middle, 462, 164, 164),
            Components = [entry.unseenBadge],
            Children = [Kit.Glow(Fill(-30), Palette.Gold), new("Deck") { Components = [prize] }],
        };
        var body = new SceneObject("Body")
        {
            Rect = Fill(),
            Children =
            [
                halo,
                cloth,
                new("Hero") { Rect = FromTopLeft(11, 16, 180, 300), Components = [art] },
                Shades.Edge(FromTopLeft(11, 246, 180, 70), Shades.Side.Bottom, alpha: 1),
                new("Plate") { Rect = FromTopLeft(11, 314, 180, 76), Components = [new Image { Color = Palette.Panel }] },
                new("Edge") { Rect = FromTopLeft(11, 388, 180, 2), Components = [new Image { Color = Palette.Hairline }] },
                Kit.Icon("banner-trim", Fill()),
                Kit.Title(entry.text, Around(Middle, 346, 164, 66), 21),
                entry.subTextDisplay,
                BuildBack(backs[0], degrees: 14),
                BuildBack(backs[1], degrees: -14),
                BuildBack(backs[2], degrees: 0),
                new("Shield") { Rect = Around(Middle, 512, 68, 68), Components = [shield] },
                badge,
            ],
        };
        entry.text.Balances = true;

        var banner = Kit.Pressable("Entry", Center(Size.X, Size.Y), entry.button, body);
        var response = banner.Get<PointerResponse>()!;
        response.HoverScale = 1.04f;
        response.PressDepth = 0.02f;
        response.ShownOnHover = lit;

        // It hangs from its rod, so the top edge stays in place while it unrolls.
        var roll = banner.Add(new SceneObject("Roll") { Rect = At(0.5f, 1, Size.X, Size.Y) });
        body.SetParent(roll, keepWorldPlacement: false);
        var unroll = new Clip("Unroll")
        {
            Tracks = [Scale(roll.Placement, (0, new Vector3(1, 0, 1)), (UnrollSeconds, Vector3.One, Ease.Out))],
        };
        animator = banner.Add(new Animator { Clips = [unroll] });
        banner.Add(entry.recolourer);
        banner.Add(entry);
        banner.Add(this);
        return banner;
    }

    /// <param name="delay">The seconds until it unrolls.</param>
    public void Show(PlayAIUIMenuOption option, float delay)
    {
        var hero = option.starterDeck.Hero;
        art.CardID = hero.id;
        shield.Sprite = hero.order1.Icon();
        prize.Sprite = option.starterDeckImage;
        var hasPrize = Object.Get<FrontEndImageButton>()!.unseenBadge.BadgeCount > 0;
        shield.Object.IsActive = !hasPrize;
        foreach (var back in backs)
        {
            back.Sprite = World.Get<UISprites>()[$"back-{hero.order1.ToString().ToLowerInvariant()}"];
            back.Object.Parent!.IsActive = !hasPrize;
        }

        animator.Speed = 0;
        animator.Play("Unroll");
        Async.Instance.DelayPausable(delay, () => animator.Speed = 1);
    }

    private static SceneObject BuildBack(CoverImage back, float degrees)
    {
        back.CornerRadius = 4;
        var rect = Around(Middle, 521, 65, 90);
        rect.Pivot = new Vector2(0.5f, -0.3f);
        rect.LocalRotation = Quaternion.FromEuler(0, 0, degrees);
        return new("Card")
        {
            Rect = rect,
            Components = [new CoverImage { CornerRadius = 5, Color = Palette.Hairline }],
            Children = [new("Back") { Rect = Fill(1.5f), Components = [back] }],
        };
    }
}
