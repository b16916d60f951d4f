using static Engine.UI.Rects;

/// <summary>The menu of a development build: it starts any tutorial, or shows every card's face.</summary>
public sealed class ClientDebugMenuUI : ClientIntermediateMenuUI<IntermediateMenuOption>, IRegisteredUI
{
    private const string CardBenchmarkScene = "CardBenchmark";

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
        if (World.Scenes.Find(CardBenchmarkScene) is not null)
            return;
        World.Scenes.LoadBeside(CardBenchmarkScene);
        ClientUI.Instance.SwitchOverlays([]);
    }

    public override void OnRegistered() => World.Scenes.Declare(CardBenchmarkScene, BuildCardBenchmark);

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
        ];

    protected override void OnDisabled()
    {
        if (World.Scenes.Find(CardBenchmarkScene) is not null)
            World.Scenes.Unload(CardBenchmarkScene);
    }

    private SceneObject[] BuildCardBenchmark()
    {
        const int Columns = 26;
        const float Width = 46;
        const float Height = 64;
        var faces = CardsAsset.Instance.AllCards.Select(
            static (card, index) =>
                UICardSimple.Build(
                    FromTopLeft(16 + index % Columns * (Width + 2), 8 + index / Columns * (Height + 2), Width, Height),
                    new UICardSimple { Asset = card, m_HDRender = false }
                )
        );
        var close = Kit.Button("Close", At(1, 0, 180, 52, -16, 8), new Button { OnClick = OnHomeButtonClicked }, ButtonStyle.Gold);
        var screen = ScreenFrame.Create(CardBenchmarkScene, [.. faces, close]);
        screen.Add(new UIEmptyImage());
        return [UIRoot.Canvas(CardBenchmarkScene, UILayers.Fanfare, screen)];
    }
}
