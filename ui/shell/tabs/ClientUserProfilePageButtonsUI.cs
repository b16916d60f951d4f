using static Engine.UI.Rects;

/// <summary>The row of tabs above the profile's screens. It ends 132 units below the top.</summary>
public sealed class ClientUserProfilePageButtonsUI : ClientUIOverlay, IRegisteredUI
{
    public const string ReplaceGroup = "ProfileTabs";

    private static readonly (string Text, Type Screen)[] Tabs =
    [
        ("Profile", typeof(ClientUserProfileUI)),
        ("Achievements", typeof(ClientAchievementsUI)),
        ("Leaderboards", typeof(ClientLeaderboardsUI)),
        ("Ranked", typeof(ClientRankedUI)),
        ("Referrals", typeof(ClientReferralStatusUI)),
        ("Tribute", typeof(ClientTributeStatusUI)),
    ];

    private readonly Dictionary<Type, Toggle> buttons = [];

    public override bool VisibleInGame => false;

    public override bool VisibleOnFrontendByDefault => false;

    /// <summary>Above the screens, but below the popovers and the social panel.</summary>
    public override string SortingLayer => UILayers.Effects;

    public SceneObject Build()
    {
        var row = Kit.Row(At(0.5f, 1, 0, 46, y: -86), gap: 6);
        var group = row.Add(new ToggleGroup());
        foreach (var (text, screen) in Tabs)
        {
            var button = new UserProfilePageButton(screen);
            var toggle = new Toggle { Group = group, OnChange = button.OnButtonToggled };
            row.Add(Kit.Tab(text, Left(196), toggle)).Add(button);
            buttons[screen] = toggle;
        }
        return new("Tabs")
        {
            Rect = Center(UIRoot.Width, UIRoot.Height),
            Children = [row, Kit.Rule(At(0.5f, 1, UIRoot.Width, 1, y: -132))],
        };
    }

    protected override void OnEnabled()
    {
        this.WhileActive.OnScreenChanged(OnScreenChanged);
        OnScreenChanged(ClientUI.Instance.CurrentScreen);
    }

    private void OnScreenChanged(ClientUIScreen? screen)
    {
        if (screen is not null && buttons.TryGetValue(screen.GetType(), out var toggle))
            toggle.SetSilently(true);
    }
}
