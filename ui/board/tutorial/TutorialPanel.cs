using System.Numerics;
using static BoardParts;
using static TutorialLocation;

/// <summary>The words of a tutorial step on their panel, and the card beside it. The pointer passes through both.</summary>
public sealed class TutorialPanel
{
    public const float CardWidth = 328;

    private const float SlideDistance = 40;

    private static readonly Vector2 CardPosition = new(-250, 0);

    private readonly Label header = new();
    private readonly Label body = new() { Balances = true };
    private readonly Label footer = new();
    private readonly CanvasGroup group = new() { BlocksPointer = false };
    private readonly SceneObject footerRoot = new("Footer") { Rect = Rects.Fill() };
    private SceneObject root = null!;
    private SceneObject plate = null!;

    public UICardInfo Card { get; } = CardSlots.Face(CardRect(CardWidth, CardPosition.X, CardPosition.Y));

    /// <summary>Shows that a click goes on. The click itself is taken anywhere.</summary>
    public SceneObject m_dismissbutton { get; } =
        Kit.Plate("button-round-gold", Rects.At(0.5f, 0, 56, 56, y: -40), Picture("arrow-right", Rects.Fill(13), Palette.OnGold));

    public SceneObject Build()
    {
        footerRoot.Add(Kit.Rule(Rects.Between(Vector2.Zero, Vector2.UnitX, new Vector2(70, 54), new Vector2(-70, 55))));
        footerRoot.Add(
            Kit.Text(footer, Rects.Between(Vector2.Zero, Vector2.UnitX, new Vector2(36, 22), new Vector2(-36, 50)), 19, Palette.Quiet)
        );
        plate = Kit.OrnatePanel(
            Rects.Center(0, 0),
            crest: "mark",
            scale: 0.8f,
            Kit.Gilt(header, Rects.Top(44, margin: 32), 36),
            Kit.Markup(body, Rects.Fill(40, 78, 40, 0), 24),
            footerRoot,
            m_dismissbutton
        );
        Card.Rect.LocalRotation = Quaternion.FromEuler(0, 0, 2.5f);
        return root = new SceneObject("Lesson")
        {
            Rect = Rects.Fill(),
            Components = [group],
            Children = [Card.Object, plate],
        };
    }

    /// <param name="place">Replaces the usual place of <paramref name="location"/>, or null.</param>
    /// <param name="cardID">The definition of the card beside the panel, or <see cref="TutorialStep.NoCard"/>.</param>
    public void Show(TutorialLocation location, Area? place, int cardID, string headerText, string bodyText, string? footerText)
    {
        var hasCard = cardID != TutorialStep.NoCard;
        Card.Object.IsActive = hasCard;
        if (CardsAsset.FindCard(cardID) is not null)
            Card.ShowCard(0, 0, cardID);

        header.Text = headerText;
        body.Text = bodyText.Replace("<b>", "<b><color=#F6CC62>").Replace("</b>", "</color></b>");
        footer.Text = footerText ?? "";
        footerRoot.IsActive = footerText is not null;
        body.Rect.OffsetMin = body.Rect.OffsetMin with { Y = footerText is null ? 28 : 60 };
        m_dismissbutton.IsActive = false;

        var area = place ?? UsualPlace(location, hasCard);
        plate.Rect.Size = new Vector2(area.Width, area.Height);
        plate.Rect.AnchoredPosition = new Vector2(area.X, area.Y);
    }

    /// <param name="progress">0 is out of sight, 1 in place.</param>
    public void Slide(float progress)
    {
        group.Alpha = progress;
        root.Rect.AnchoredPosition = new Vector2(0, (1 - progress) * SlideDistance);
    }

    private static Area UsualPlace(TutorialLocation location, bool hasCard) =>
        location switch
        {
            PlayersBuffLaneRight or PlayersBuffLaneRightV2 => new(70, -6, 600, 204),
            PlayersBuffLaneLeft or PlayersBuffLaneLeftV2 => new(-160, -6, 600, 204),
            OpponentsBuffLane or OpponentsBuffLaneV2 => new(-20, 220, 708, 212),
            BottomLeft or BottomLeftV2 => new(-240, -216, 600, 204),
            BottomRight or BottomRightV2 => new(240, -216, 600, 204),
            Response => new(-20, 120, 600, 190),
            _ when hasCard => new(210, 0, 540, 320),
            _ => new(0, 70, 640, 270),
        };

    /// <summary>The centre of the panel, from the middle of the screen and upwards, and its size.</summary>
    public readonly record struct Area(float X, float Y, float Width, float Height);
}
