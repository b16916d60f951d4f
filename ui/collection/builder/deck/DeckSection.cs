using System.Globalization;
using static Engine.UI.Rects;
using static ScreenParts;

/// <summary>The combo cards or the action cards of the deck view: a header with a counter, and rows that fold away below it.</summary>
public sealed class DeckSection
{
    private const string CountTextFormat = "{0}/{1}";

    private static readonly Color deckSectionFullColor = Green;

    private readonly Button headerButton = new();
    private readonly SceneObject header;
    private readonly SceneObject fold;

    /// <param name="slotName">The rows are named by this and a number.</param>
    public DeckSection(string title, UIDeckSlot.Style style, string slotName, int slotCount)
    {
        Slots = [.. Enumerable.Range(0, slotCount).Select(_ => new UIDeckSlot(style))];
        var rows = Column("Rows", spacing: 3, [.. Slots.Select((slot, index) => slot.Build($"{slotName}{index + 1}").Hidden())]);

        // The sprite points left, and the accordion wants an arrow that points right.
        var arrow = new SceneObject("Arrow") { Rect = Around(12, 17, 20) }.With(Kit.Icon("chevron", Fill()).Tilted(180));
        var height = new LayoutElement();
        Accordion = new UIAutoResizingLayoutElement
        {
            content = rows,
            layoutElement = height,
            foldoutArrow = arrow,
            showByDefault = true,
        };
        fold = new SceneObject("Fold") { Rect = Top(0), Components = [height, new RectMask(), Accordion] }.With(rows);

        headerButton.OnClick = Accordion.Toggle;
        var body = new SceneObject("Body") { Rect = Fill() }.With(
            arrow,
            Caption(new Label(title), Fill(28, 2, 100, 0), 16, TextAlignment.MiddleLeft),
            Kit.Title(CountText, Fill(200, 0, 2, 0), 25, alignment: TextAlignment.MiddleRight)
        );
        header = Kit.Pressable(title, Top(34), headerButton, body);
        header.Get<PointerResponse>()!.PressDepth = 0.01f;
        header.Add(new LayoutElement { PreferredHeight = 34 });
    }

    public IReadOnlyList<UIDeckSlot> Slots { get; }

    public UIAutoResizingLayoutElement Accordion { get; }

    public Label CountText { get; } = new();

    /// <summary>The header and the rows, for a vertical layout group.</summary>
    public SceneObject[] Parts => [header, fold];

    /// <summary>A column that is as high as its children, which take its width.</summary>
    public static SceneObject Column(string name, float spacing, SceneObject[] children)
    {
        var group = new VerticalGroup
        {
            Spacing = spacing,
            SetsWidth = true,
            SpreadsWidth = true,
            SetsHeight = true,
            SpreadsHeight = false,
        };
        return new(name)
        {
            Rect = Top(0),
            Components = [group, new SizeFitter { Height = Fit.Preferred }],
            Children = children,
        };
    }

    /// <summary>Shows as many of the rows as there are slots. Only an imported deck can have more.</summary>
    public void Show(IReadOnlyList<(CardAsset Card, int Copies)> rows, int allowedCards)
    {
        foreach (var (index, slot) in Slots.Index())
        {
            slot.Object.IsActive = index < rows.Count;
            if (index >= rows.Count)
                continue;
            slot.SetCardAsset(rows[index].Card);
            slot.Count = rows[index].Copies;
        }

        var cards = rows.Sum(static row => row.Copies);
        CountText.Text = string.Format(CultureInfo.InvariantCulture, CountTextFormat, cards, allowedCards);
        CountText.Color = cards == allowedCards ? deckSectionFullColor : Color.White;
        headerButton.IsInteractable = cards > 0;

        // Show and Hide also stop an animation towards the former height.
        Accordion.Resize();
        if (Accordion.shown)
            Accordion.Show();
        else
            Accordion.Hide();
    }
}
