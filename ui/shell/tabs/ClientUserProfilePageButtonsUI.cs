using static Engine.UI.Rects;

/// <summary>The row of tabs above the profile's screens. It ends 132 units below the top.</summary>
public sealed class ClientUserProfilePageButtonsUI : ClientUIOverlay, IRegisteredUI
{
    public const string ReplaceGroup = "ProfileTabs";

    private const float TabPitch = 202;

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
        var group = new ToggleGroup();
        var row = new SceneObject("Tabs") { Rect = Center(UIRoot.Width, UIRoot.Height), Components = [group] };
        foreach (var (index, (text, screen)) in Tabs.Index())
        {
            var button = new UserProfilePageButton(screen);
            var toggle = new Toggle { Group = group, OnChange = button.OnButtonToggled };
            var x = (index - (Tabs.Length - 1) / 2f) * TabPitch;
            row.Add(Kit.Tab(text, At(0.5f, 1, 196, 46, x, -86), toggle)).Add(button);
            buttons[screen] = toggle;
        }
        row.Add(Kit.Rule(At(0.5f, 1, UIRoot.Width, 1, y: -132)));
        return row;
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
