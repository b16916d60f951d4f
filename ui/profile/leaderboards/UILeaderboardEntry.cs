using System.Numerics;
using Tarvel.Infrastructure;
using static Engine.UI.Rects;
using static ProfileParts;
using static ScreenParts;

/// <summary>The view of a <see cref="LeaderboardRow"/>. The first three are taller and have wreaths; the player's own is violet.</summary>
public sealed class UILeaderboardEntry : Component
{
    public const float Width = 892;

    private const float Radius = 8;

    private static readonly Color32 myRankPanelColour = Color32.Parse("#8C7CFF");
    private static readonly Color32 otherRankPanelColour = Color32.Parse("#3A3054");
    private static readonly (Color32 Light, Color32 Dark, string Wreath)[] topRankPanelColours =
    [
        (Color32.Parse("#FFE9A0"), Color32.Parse("#C8881C"), "wreath-progression-gold"),
        (Color32.Parse("#F0F4FA"), Color32.Parse("#7C8898"), "wreath-progression-silver"),
        (Color32.Parse("#F8B890"), Color32.Parse("#A8502A"), "wreath-progression-bronze"),
    ];

    private readonly Trapezium rankPanel = new() { IndentPercentOfHeightBottomRight = 0.32f };
    private readonly Label rankText = new() { Wraps = false };
    private readonly Label displayNameText = new();
    private readonly Label scoreText = new() { Wraps = false };
    private readonly UIGradient ground = new();
    private readonly RoundedOutline rim = new();
    private readonly Image wreathLeft = new();
    private readonly Image wreathRight = new();
    private readonly CanvasGroup group = new();
    private SceneObject medal = null!;
    private SceneObject ownMarker = null!;

    public SceneObject Build()
    {
        medal = new("Medal")
        {
            Rect = At(0, 0.5f, 72, 72, x: 16),
            Children = [Shape(Center(46, 46), Palette.Panel, radius: 23), Wreath(Fill(), wreathLeft, wreathRight)],
        };
        ownMarker = new("Own")
        {
            Rect = Fill(),
            Children = [ScreenParts.Halo(Fill(-14), myRankPanelColour), Outline(Fill(-2), Highlight, Radius + 2)],
        };
        return new("Entry")
        {
            Rect = At(0.5f, 1, Width, 40),
            Components = [group, this],
            Children =
            [
                ownMarker,
                Band(Fill(), ground, Radius),
                Picture(Between(new(0, 0), new(0, 1), new(2, 2), new(108, -2)), rankPanel),
                Rim(rim, Radius),
                medal,
                Kit.Title(rankText, At(0, 0.5f, 84, 44, x: 10, y: 1), 26),
                Kit.Name(displayNameText, Fill(128, 0, 180, 2)),
                Kit.Title(scoreText, Fill(Width - 170, 0, 22, 2), alignment: TextAlignment.MiddleRight),
            ],
        };
    }

    public void SetText(string rank, DisplayName? displayName, string score)
    {
        rankText.Text = rank;
        displayNameText.Text = displayName.BaseNameOnOneLine;
        scoreText.Text = score;
    }

    /// <summary>Shows a row, and sets the height to suit it.</summary>
    public void Show(LeaderboardRow row, bool isOwn)
    {
        SetText(row.RankText, row.Entry.DisplayName, row.ScoreText);
        var hasMetal = row.ColourRank < topRankPanelColours.Length;
        var isOnPodium = row.Position < topRankPanelColours.Length;
        var metal = topRankPanelColours.ElementAtOrDefault(row.ColourRank);

        this.Rect.Height = isOnPodium ? 60 : 40;
        rankText.Size = isOnPodium ? 32 : 26;
        displayNameText.Size = isOnPodium ? 32 : 25;
        scoreText.Size = isOnPodium ? 40 : 28;
        rankText.Color = isOnPodium ? metal.Light : Palette.Cream;
        scoreText.Color = rankText.Color;

        medal.IsActive = isOnPodium;
        wreathLeft.Sprite = isOnPodium ? Sprites[metal.Wreath] : null;
        wreathRight.Sprite = wreathLeft.Sprite;
        rankPanel.IsEnabled = !isOnPodium;
        Color panelTop =
            hasMetal ? metal.Dark
            : isOwn ? myRankPanelColour
            : otherRankPanelColour;
        var panelBottom = Color.Lerp(panelTop, RowGround, 0.6f);
        rankPanel.SetColors(panelTop, panelTop, panelBottom, panelBottom);

        ownMarker.IsActive = isOwn;
        rim.Color = isOnPodium ? metal.Dark : RowEdge;
        if (isOwn)
            ground.SetColors(Color32.Parse("#4A3CC0"), Color32.Parse("#221C64"));
        else
            ground.SetColors(isOnPodium ? Color.Lerp(RowGround, metal.Dark, 0.55f) : Palette.PanelLight, RowGround);
    }

    /// <param name="top">The distance from the top of the list.</param>
    /// <param name="arrival">How far the row has slid in, from 0 to 1.</param>
    public void Place(float top, float arrival)
    {
        const float slideDistance = 60;
        group.Alpha = arrival;
        this.Rect.AnchoredPosition = new Vector2((1 - arrival) * slideDistance, -top);
    }
}
