using System.Numerics;
using CardData;
using static Engine.UI.Rects;
using static Engine.UI.Tracks;

/// <summary>One player on the formation screen: a hero card above a name plate in the colour of its order.</summary>
public sealed class FormationSeat : Component
{
    private const float TiltDegrees = 3;
    private const float PlateTipShare = 0.58f;

    private readonly Label playerName = new();
    private readonly UICardSimple heroCardImage = new();
    private readonly Trapezium upperPlate = new()
    {
        IndentPercentOfHeightTopLeft = PlateTipShare,
        IndentPercentOfHeightTopRight = PlateTipShare,
    };
    private readonly Trapezium lowerPlate = new()
    {
        IndentPercentOfHeightBottomLeft = PlateTipShare,
        IndentPercentOfHeightBottomRight = PlateTipShare,
    };
    private SceneObject back = null!;
    private Image glow = null!;
    private Animator animator = null!;
    private Animator cardAnimator = null!;
    private CardAsset? shownHero;

    /// <summary>The card with its shadow. It rests at the anchored position (0, 0).</summary>
    public SceneObject Card { get; private set; } = null!;

    /// <param name="x">Of its middle.</param>
    /// <param name="side">-1 at the left edge, 1 at the right.</param>
    public SceneObject Build(float x, int side)
    {
        var backImage = new CoverImage(World.Current.Get<UISprites>()["back"]) { CornerRadius = 13, Color = new Color(0.7f, 0.7f, 0.7f) };
        back = new SceneObject("Back") { Rect = Fill(), Components = [backImage] };
        var face = UICardSimple.Build(Fill(), heroCardImage, receivesPointer: false);
        var turned = new SceneObject("Turned") { Rect = Fill(), Children = [Kit.Shadow(Fill(-16, -8, -16, -26)), back, face] };
        var turn = new Clip("Turn") { Tracks = [Scale(turned.Placement, (0, new Vector3(0, 1.1f, 1)), (0.3f, Vector3.One, Ease.Out))] };
        cardAnimator = turned.Add(new Animator { Clips = [turn] });
        Card = new SceneObject("Card") { Rect = Center(256, 358), Children = [turned] };
        Card.Rect.LocalRotation = Quaternion.FromEuler(0, 0, -side * TiltDegrees);

        var plateGroup = new CanvasGroup();
        var plate = Kit.Plate(
            "door",
            Center(300, 62, y: -230),
            new SceneObject("Upper") { Rect = Center(278, 22, y: 11), Components = [upperPlate] },
            new SceneObject("Lower") { Rect = Center(278, 22, y: -11), Components = [lowerPlate] },
            Kit.Name(playerName, Fill(28, 0, 28, 4), 30, TextAlignment.MiddleCenter)
        );
        plate.Add(plateGroup);
        glow = Kit.Glow(Center(620, 780), Color.White).Get<Image>()!;
        var body = new SceneObject("Body") { Rect = Center(0, 0), Children = [glow.Object, plate, Card] };
        animator = new Animator
        {
            Clips =
            [
                new("HeroChosen")
                {
                    Tracks = [Move(body.Rect, (0, new(side * 360, 0)), (0.4f, Vector2.Zero, Ease.Out)), Fade(plateGroup, (0, 1))],
                },
                new("MatchStarting") { Tracks = [Fade(plateGroup, (0, 1), (0.25f, 0))] },
            ],
        };
        ShowHero();
        return new("Seat")
        {
            Rect = Around(x, 349, 0, 0),
            Components = [this, animator],
            Children = [body],
        };
    }

    /// <param name="hero">Null shows the back of a card.</param>
    public void Show(string name, CardAsset? hero)
    {
        playerName.Text = name;
        if (hero == shownHero)
            return;
        shownHero = hero;
        ShowHero();
        cardAnimator.Play("Turn");
    }

    public void Enter()
    {
        cardAnimator.Play("Turn");
        animator.Play("HeroChosen");
    }

    public void Leave() => animator.Play("MatchStarting");

    private void ShowHero()
    {
        var isKnown = shownHero is not null;
        heroCardImage.Asset = shownHero;
        back.IsActive = !isKnown;
        foreach (var part in (Component[])[heroCardImage, glow, upperPlate, lowerPlate])
            part.Object.IsActive = isKnown;
        if (shownHero is null)
            return;

        var top = shownHero.order1.Colour();
        var bottom = (top * 0.4f) with { A = 1 };
        var middle = Color.Lerp(top, bottom, 0.5f);
        glow.Color = top;
        upperPlate.SetColors(top, top, middle, middle);
        lowerPlate.SetColors(middle, middle, bottom, bottom);
    }
}
