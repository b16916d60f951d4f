using CardData;
using static Engine.UI.Rects;
using static ScreenParts;

/// <summary>Bars for the deck's elements and categories. It slides out from under the deck when it is activated.</summary>
public sealed class DeckStatsPanel : Component
{
    private const float Width = 302;
    private const float SlideSeconds = 0.25f;

    private readonly UIDeckbuilderStatsBar[] elementStats = [new(), new(), new(), new()];

    /// <summary>By <see cref="CardCategory"/>.</summary>
    private readonly UIDeckbuilderStatsBar[] categoryStats = [new(), new(), new(), new()];

    private SceneObject panel = null!;

    public SceneObject Build(float x, float y)
    {
        panel = Kit.OrnatePanel(
            Center(Width, 456),
            crest: null,
            scale: 0.6f,
            Heading("ELEMENTS", 18),
            Bars(50, elementStats.Select(static bar => bar.Build("gem-unaligned", "bar-gold"))),
            Kit.Rule(FromTopLeft(20, 230, 262, 1)),
            Heading("CATEGORIES", 238),
            Bars(268, categoryStats.Select(static (bar, index) => bar.Build(((CardCategory)index).GetIconName(), "bar-violet")))
        );
        return new SceneObject("Statistics") { Rect = FromTopLeft(x, y, Width, 456), Components = [this] }
            .With(panel)
            .Hidden();
    }

    public void Show(UserDeck deck)
    {
        foreach (var (bar, (element, count)) in elementStats.Zip(DeckStatistics.CountElements(deck)))
        {
            bar.icon.Sprite = (element == Element.None ? Element.Unaligned : element).Icon();
            bar.icon.Alpha = element == Element.None ? 0.2f : 1;
            bar.Show(count);
        }
        foreach (var (index, bar) in categoryStats.Index())
            bar.Show(DeckStatistics.CountCategory(deck, (CardCategory)index));
    }

    protected override void OnEnabled() =>
        Run(Tween.Over(SlideSeconds, t => panel.Rect.AnchoredPosition = new((1 - Ease.Out.At(t)) * Width, 0)));

    private static SceneObject Bars(float y, IEnumerable<SceneObject> bars) => Kit.Column(FromTopLeft(21, y, 260, 0), gap: 3, [.. bars]);

    private static SceneObject Heading(string text, float y)
    {
        var heading = Caption(new Label(text), FromTopLeft(0, y, Width, 30), 17);
        heading.Get<Label>()!.Color = Palette.Gold;
        return heading;
    }
}
