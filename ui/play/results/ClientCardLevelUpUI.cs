using System.Globalization;
using System.Numerics;
using static Engine.UI.Rects;
using static Engine.UI.Tracks;

/// <summary>Announces how many of the player's printed cards reached a new level in the match.</summary>
public sealed class ClientCardLevelUpUI : ClientUIFullScreenSequence, IRegisteredUI
{
    private const float FanDegrees = 18;

    private readonly Label cardLevelUpNumberText = new();
    private readonly Label cardLevelUpText = new();

    public MatchEndDigest matchEndDigest { get; set; } = new();

    public SceneObject Build()
    {
        SceneObject[] cards = [Card(), Card(), Card()];
        var ribbon = AwardStage.Ribbon(cardLevelUpText, y: 530, size: 46);
        var number = new SceneObject("Number")
        {
            Rect = Around(640, 270, 190, 190),
            Children =
            [
                Shades.Spot(Fill(-50), alpha: 0.8f),
                Kit.Icon("button-round", Fill(10)),
                Kit.Icon("medallion", Fill()),
                Kit.Gilt(cardLevelUpNumberText, Center(130, 150, y: 8), 112),
            ],
        };
        var show = new Clip("ShowCard")
        {
            Tracks =
            [
                Spin(cards[0].Placement, (0, 0), (0.45f, FanDegrees, Ease.OutBack)),
                Spin(cards[1].Placement, (0, 0), (0.45f, -FanDegrees, Ease.OutBack)),
                AwardStage.Pop(number, 0.3f),
                AwardStage.Unfurl(ribbon, 0.4f),
            ],
            Events = [(0.4f, () => AwardStage.Burst(number, Palette.Gold, count: 80, radius: 380))],
        };
        var stage = AwardStage.Create(
            "Card level",
            new CanvasGroup(),
            [
                Kit.Glow(Around(640, 270, 1200, 900), Color32.Parse("#8C6CF0B0")),
                Shades.Rays(Around(640, 270, 1100, 1100), Color32.Parse("#D8C0FFA0")),
                .. cards,
                number,
                ribbon,
                AwardStage.ContinueButton(Hide),
            ]
        );
        stage.Add(new Animator { Clips = [show], StartsWith = show.Name });
        return stage;

        static SceneObject Card()
        {
            var rect = Around(640, 640, 256, 358);
            rect.Pivot = new Vector2(0.5f, -0.53f);
            var back = new CoverImage(World.Current.Get<UISprites>()["back"]) { CornerRadius = 13 };
            return new("Card") { Rect = rect, Children = [Kit.Halo(Fill(-16), Palette.Gold), new("Back") { Components = [back] }] };
        }
    }

    public void DebugShow() =>
        Async.Instance.DelayReal(
            1,
            () =>
            {
                matchEndDigest = new MatchEndDigest { numberOfCardsLevelledUp = 3 };
                AwardStage.ShowDirectly(this);
            }
        );

    protected override void OnEnabled()
    {
        var count = matchEndDigest.numberOfCardsLevelledUp;
        cardLevelUpNumberText.Text = count.ToString(CultureInfo.InvariantCulture);
        cardLevelUpText.Text = count < 2 ? "CARD LEVELLED UP!" : "CARDS LEVELLED UP!";
    }
}
