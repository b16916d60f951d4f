/// <summary>The menu of a development build: it starts any tutorial, times the card faces, or shows an award with sample data.</summary>
public sealed class ClientDebugMenuUI : ClientIntermediateMenuUI<IntermediateMenuOption>, IRegisteredUI
{
    public ClientDebugMenuUI() => PageTitle = "Debug";

    public void EnterTutorialMatch(TutorialMatch matchType)
    {
        if (LocalPlayer.Get<LobbyManagerClient>() is not { } lobbyManager)
            return;
        var cover = ClientUI.Instance.OpaqueLoadingScreen;
        var tag = cover.Show();
        lobbyManager.FormPrivateAITutorialLobby(matchType, _ => cover.Hide(tag));
    }

    public void LoadCardBenchmarkScene()
    {
        if (World.Scenes.Find(TestScenes.CardBenchmark) is not null)
            return;
        World.Scenes.LoadAdditive(TestScenes.CardBenchmark);
        ClientUI.Instance.SwitchOverlays([]);
    }

    public override void OnRegistered() => World.Scenes.Declare(TestScenes.CardBenchmark, BuildCardBenchmark);

    protected override IReadOnlyList<IntermediateMenuOption> CreateOptions() =>
        [
            IntermediateMenuOption.Create("Tutorial 1", "mode-practice", () => EnterTutorialMatch(TutorialMatch.Match1)),
            IntermediateMenuOption.Create("Tutorial 2", "mode-casual", () => EnterTutorialMatch(TutorialMatch.Match2)),
            IntermediateMenuOption.Create("Tutorial 3", "mode-ranked", () => EnterTutorialMatch(TutorialMatch.Match3)),
            IntermediateMenuOption.Create(
                "Deck Tutorial",
                "option-rules",
                static () => ClientUI.Instance.GetController<ClientDeckTutorial>().DebugShow()
            ),
            IntermediateMenuOption.Create("Card Benchmark", "option-about", LoadCardBenchmarkScene),
            IntermediateMenuOption.Create("Achievement Toasts", "option-link", ClientAchievementToastUI.DebugShow),
            CreateAwardOption<ClientAwardExperienceUI>("Experience", static award => award.DebugShow()),
            CreateAwardOption<ClientCardLevelUpUI>("Card Levels", static award => award.DebugShow()),
            CreateAwardOption<ClientMissionAwardUI>("New Missions", static award => award.DebugShowAward()),
            CreateAwardOption<ClientMissionAwardUI>("Mission Rewards", static award => award.DebugShowComplete()),
            CreateAwardOption<ClientAwardStarterUI>("Starter Deck", static award => award.DebugShow()),
            CreateAwardOption<ClientCompleteStarterUI>("All Starter Decks", static award => award.DebugShow()),
            IntermediateMenuOption.Create(
                "Mission Overlay",
                "option-rules",
                static () => ClientUI.Instance.ShowOverlay<ClientMissionsOverlayUI>()
            ),
        ];

    protected override void OnDisabled()
    {
        if (World.Scenes.Find(TestScenes.CardBenchmark) is not null)
            World.Scenes.Unload(TestScenes.CardBenchmark);
    }

    /// <summary>Creates an entry that shows an award over the main menu, into whose badges the rewards fly.</summary>
    private static IntermediateMenuOption CreateAwardOption<T>(string text, Action<T> show)
        where T : ClientUISequence =>
        IntermediateMenuOption.Create(
            text,
            "sanctum",
            () =>
            {
                ClientUI.Instance.SwitchScreen<ClientMainMenuUI>();
                show(ClientUI.Instance.GetSequence<T>()!);
            }
        );

    private SceneObject[] BuildCardBenchmark() => [CardRenderBenchmark.Build(OnHomeButtonClicked)];
}
