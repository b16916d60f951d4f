using System.Numerics;
using Tarvel.Infrastructure;
using static Engine.UI.Rects;

/// <summary>A screen that is a row of large entries. They are rebuilt each time it is shown; six or more scroll.</summary>
public abstract class ClientIntermediateMenuUI<T> : ClientOnlineScreen, ISizeListener
    where T : IntermediateMenuOption
{
    private const int MaxFixedOptions = 5;

    private readonly SceneObject centreAlignedFixedOptionsPanel = Kit.Row(Center(0, 0, y: -32), gap: 0);
    private readonly SceneObject leftAlignedExpandingOptionsPanel = Kit.Row(Left(0), gap: 0);
    private readonly LayoutElement expandingPanelSize = new();
    private ScrollView scrollRect = null!;

    /// <summary>The entries of this visit. Entry i is shown by <see cref="optionObjects"/>[i].</summary>
    protected IReadOnlyList<T> options { get; private set; } = [];

    protected SceneObject[] optionObjects { get; private set; } = [];

    /// <summary>Null while offline.</summary>
    protected NewItemTrackerClient? NewItemTracker => LocalPlayer.Get<NewItemTrackerClient>();

    protected virtual Vector2 OptionSize =>
        options.Count <= 3 ? new(356, 544)
        : options.Count == 4 ? new(284, 480)
        : new(236, 420);

    protected virtual float OptionGap =>
        options.Count <= 3 ? 30
        : options.Count == 4 ? 22
        : 11;

    public virtual SceneObject Build()
    {
        leftAlignedExpandingOptionsPanel.Add(expandingPanelSize);
        scrollRect = new ScrollView
        {
            Content = leftAlignedExpandingOptionsPanel,
            IsHorizontal = true,
            IsVertical = false,
        };
        var scroll = Kit.Scroll("Scroll", ScreenFrame.FullWidth(bottomMargin: 4), scrollRect);
        return ScreenFrame.Create("Menu", centreAlignedFixedOptionsPanel).With(scroll);
    }

    /// <summary>Entries that fit into the window are centred in it.</summary>
    void ISizeListener.OnSizeChanged() => expandingPanelSize.MinWidth = this.Rect.Width;

    /// <summary>Returns an entry's object by its position, or null if there is none.</summary>
    public SceneObject? GetMenuOptionButton(int menuOptionNumber) => optionObjects.ElementAtOrDefault(menuOptionNumber);

    /// <summary>Returns the entries, from left to right. It is called each time the screen is shown.</summary>
    protected abstract IReadOnlyList<T> CreateOptions();

    /// <summary>
    /// Declares one empty entry of <see cref="OptionSize"/>, centred on its anchor, with a <see cref="FrontEndImageButton"/> on
    /// its root.
    /// </summary>
    protected virtual SceneObject CreateOptionObject() => new FrontEndImageButton().Build(OptionSize);

    protected virtual void BuildOption(T option, SceneObject optionObject)
    {
        var entry = optionObject.Get<FrontEndImageButton>()!;
        optionObject.Name = option.Text;
        entry.backgroundImage.Sprite = option.Sprite;
        entry.text.Text = option.Text.ToUpperInvariant();
        entry.unseenBadge.BadgeCount = NewItemTracker?.GetNewItemsCount(option.UnseenItemKey) ?? 0;
        entry.Interactable = option.onSelected is not null;
        entry.subTextDisplay.IsActive = option.onSelected is null;
        if (option.onSelected is null)
            entry.subText.Text = "Coming Soon!";
        else
            entry.AddOnClickHandler(option.onSelected);
    }

    protected override void OnShown()
    {
        options = CreateOptions();
        var scrolls = options.Count > MaxFixedOptions;
        var panel = scrolls ? leftAlignedExpandingOptionsPanel : centreAlignedFixedOptionsPanel;
        scrollRect.Object.IsActive = scrolls;
        var row = panel.Get<HorizontalGroup>()!;
        row.Spacing = OptionGap;
        row.Padding = new Edges(ScreenFrame.Margin, 0, ScreenFrame.Margin, 0);

        optionObjects = new SceneObject[options.Count];
        this.WhileActive.OnEnd(DestroyOptions);
        foreach (var (index, option) in options.Index())
        {
            var entry = optionObjects[index] = panel.Add(CreateOptionObject());
            BuildOption(option, entry);
        }
    }

    private void DestroyOptions()
    {
        foreach (var entry in optionObjects)
            entry?.Destroy();
        optionObjects = [];
    }
}
