using static Engine.UI.Rects;

/// <summary>A menu of the collection. Each entry shows a few things of its kind in front of a scene.</summary>
public abstract class IllustratedMenuUI : ClientIntermediateMenuUI<IntermediateMenuOption>
{
    /// <param name="illustration">Centred a little above the middle of the entry.</param>
    protected static IntermediateMenuOption Entry(
        string text,
        string scene,
        string unseenItemKey,
        Action onSelected,
        params SceneObject[] illustration
    ) =>
        new IllustratedOption(illustration)
        {
            Text = text,
            Sprite = ScreenParts.Sprites.Scene(scene),
            UnseenItemKey = unseenItemKey,
            onSelected = onSelected,
        };

    protected override void BuildOption(IntermediateMenuOption option, SceneObject optionObject)
    {
        base.BuildOption(option, optionObject);
        var window = new SceneObject("Illustration")
        {
            Rect = Fill(2),
            Components = [new RectMask(), new CanvasGroup { BlocksPointer = false }],
        };
        window.Add(Kit.Glow(Center(520, 520, y: 40), new Color(1, 0.7f, 0.35f, 0.55f)));
        window.Add(new SceneObject("Things") { Rect = Fill(0, -40, 0, 40), Children = ((IllustratedOption)option).Illustration });
        optionObject.Get<FrontEndImageButton>()!.backgroundImage.Object.Add(window);
    }

    protected override void OnShown()
    {
        base.OnShown();

        // The screen that the player has just left clears its marks, and the server's answer comes after this.
        var tracker = NewItemTracker!;
        this.WhileActive.Subscribe(() => tracker.OnModified += RefreshBadges, () => tracker.OnModified -= RefreshBadges);
    }

    private void RefreshBadges()
    {
        foreach (var (option, entry) in options.Zip(optionObjects))
            entry.Get<FrontEndImageButton>()!.unseenBadge.BadgeCount = NewItemTracker?.GetNewItemsCount(option.UnseenItemKey) ?? 0;
    }

    private sealed class IllustratedOption(SceneObject[] illustration) : IntermediateMenuOption
    {
        public SceneObject[] Illustration => illustration;
    }
}
