using System.Numerics;
using static BoardParts;

/// <summary>The panel from which the player sends an emote, and the speech bubbles beside the heroes.</summary>
public sealed class UIGameChat : Component
{
    private const int OpponentSeat = 1;
    private const int TextColumns = 3;
    private const float Margin = 22;
    private const float IconPitch = 70;

    private static readonly Vector2 TextPitch = new(164, 48);

    private readonly EmoteBubble[] bubbles = [.. Enumerable.Range(0, UIManager.MaxPlayers).Select(static _ => new EmoteBubble())];
    private SceneObject m_ChatRoot = null!;

    public bool IsPanelShown => m_ChatRoot.IsActive;

    /// <param name="heroes">The rectangle of each seat's hero.</param>
    public SceneObject Build(IEnumerable<RectPlacement> heroes)
    {
        m_ChatRoot = BuildPanel().Hidden();
        return new SceneObject("Chat")
        {
            Rect = Rects.Fill(),
            Components = [this],
            Children = [.. bubbles.Zip(heroes, static (bubble, hero) => bubble.Build(hero)), m_ChatRoot],
        };
    }

    public EmoteBubble GetBubble(int seat) => bubbles[seat];

    public void ToggleVisibility()
    {
        Show(!IsPanelShown);
        AudioManager.Instance.PlayMenuClickSFX("NextScreen");
    }

    public void Show(bool isShown) => m_ChatRoot.IsActive = isShown;

    /// <summary>Shows and sends the emote of a button of the panel, whose id is <paramref name="index"/> + 1.</summary>
    public void FireEmote(int index)
    {
        if (EmoteDatabase.Instance.TryGetEmoteById(index + 1, out var emote))
        {
            ShowGameEmote(0, emote);
            MatchInteractions.Instance.Sender?.SendEmoteMessage(emote);
        }
        Show(false);
    }

    public void ShowGameEmote(int seat, EmoteType emote)
    {
        bubbles[seat].Show(emote);
        AudioManager.Instance.PlaySound2D("ChatMessage", 1);
    }

    public void OnEmoteReceived(int controllerId, EmoteType emote) => ShowGameEmote(OpponentSeat, emote);

    /// <summary>Hides the panel and all bubbles.</summary>
    public void Clear()
    {
        Show(false);
        foreach (var bubble in bubbles)
            bubble.Hide();
    }

    protected override void OnEnabled() => World.Get<MatchInteractions>().OnEmoteMessageReceived += OnEmoteReceived;

    protected override void OnDisabled() => World.Get<MatchInteractions>().OnEmoteMessageReceived -= OnEmoteReceived;

    protected override void OnUpdate()
    {
        var input = World.Get<Input>();
        if (!IsPanelShown || !input.IsPressed(Key.Escape))
            return;
        input.Consume(Key.Escape);
        Show(false);
    }

    private SceneObject BuildPanel()
    {
        var offered = EmoteDatabase.Instance.Where(static emote => !emote.m_GameEmote).ToLookup(static emote => emote.m_Icon is null);
        var textRows = (offered[true].Count() + TextColumns - 1) / TextColumns;
        var size = new Vector2(TextColumns * TextPitch.X, textRows * TextPitch.Y + IconPitch) + new Vector2(2 * Margin);
        var panel = Kit.Plate("panel", Rects.At(0, 0, size.X, size.Y, 20, 90));

        foreach (var (index, emote) in offered[false].Index())
        {
            var rect = Rects.FromTopLeft(Margin + 4 + index * IconPitch, Margin, 62, 62);
            panel.Add(Kit.Pressable(emote.EmoteText, rect, ButtonFor(emote), Kit.Icon(emote.m_Icon!, Rects.Fill())));
        }
        foreach (var (index, emote) in offered[true].Index())
        {
            var corner =
                new Vector2(Margin + 3, Margin + IconPitch + 4) + new Vector2(index % TextColumns, index / TextColumns) * TextPitch;
            var rect = Rects.FromTopLeft(corner.X, corner.Y, TextPitch.X - 6, TextPitch.Y - 4);
            var body = Kit.Plate("pill", Rects.Fill(), Kit.Text(emote.EmoteText, Rects.Fill(10, 0, 10, 0), size: 19));
            panel.Add(Kit.Pressable(emote.EmoteText, rect, ButtonFor(emote), body));
        }

        var appear = new Clip("Appear") { Tracks = [Tracks.Scale(panel.Rect, (0, 0.85f), (0.14f, 1, Ease.Out))] };
        panel.Add(new Animator { Clips = [appear], StartsWith = appear.Name });
        var outside = Place("Outside", Rects.Fill(), new UIEmptyImage(), new Button { OnClick = () => Show(false) });
        return new SceneObject("Emotes") { Rect = Rects.Fill(), Children = [outside, panel] };
    }

    private Button ButtonFor(EmoteType emote) => new() { OnClick = () => FireEmote(emote.Id - 1) };
}
