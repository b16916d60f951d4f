using System.Numerics;
using static BoardParts;

/// <summary>The speech bubble of one hero. It holds a text or an icon, and goes by itself.</summary>
public sealed class EmoteBubble
{
    private const float ShowSeconds = 3.2f;
    private const string State = "Speak";

    private readonly Label text = new();
    private readonly Image icon = new() { KeepsAspect = true, ReceivesPointer = false };
    private readonly RectPlacement body = Rects.At(0, 0.5f, 0, 0, x: UIHeroCard.Width / 2 + 30, y: 10);
    private SceneObject root = null!;
    private Animator animator = null!;
    private EmoteType? emote;

    /// <summary>The emote on show, or null.</summary>
    public EmoteType? Shown => root.IsActive ? emote : null;

    public SceneObject Build(RectPlacement hero)
    {
        var group = new CanvasGroup { BlocksPointer = false };
        var tail = Kit.Icon("bubble-tail", Rects.At(0, 0.5f, 30, 30, x: -22));
        var bubble = Kit.Plate(
            "bubble",
            body,
            tail,
            Kit.Title(text, Rects.Fill(12, 8, 12, 10), size: 26, Palette.OnGold),
            Place("Icon", Rects.Fill(14), icon)
        );
        var speak = new Clip(State)
        {
            Tracks =
            [
                Tracks.Scale(body, (0, 0.3f), (0.25f, 1, Ease.OutBack)),
                Tracks.Fade(group, (0, 0), (0.1f, 1), (ShowSeconds - 0.3f, 1), (ShowSeconds, 0)),
            ],
            Events = [(ShowSeconds, Hide)],
        };
        animator = new Animator { Clips = [speak] };

        var follower = new UIAnchoredSprite();
        follower.SetAnchor(hero);
        root = Place("Bubble", Rects.Center(0, 0), group, animator, follower).Hidden();
        root.Add(bubble);
        return root;
    }

    public void Show(EmoteType shown)
    {
        emote = shown;
        text.Object.IsActive = shown.m_Icon is null;
        icon.Object.IsActive = shown.m_Icon is not null;
        if (shown.m_Icon is { } sprite)
        {
            icon.Sprite = Sprites[sprite];
            body.Size = new Vector2(116, 110);
        }
        else
        {
            text.Text = shown.EmoteText;
            // Wide enough for every announced choice, and narrow enough to leave the heading of a dialog uncovered.
            body.Size = new Vector2(160, 84);
        }

        root.IsActive = true;
        animator.Play(State);
    }

    public void Hide() => root.IsActive = false;
}
