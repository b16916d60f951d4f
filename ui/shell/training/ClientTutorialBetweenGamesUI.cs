using static Engine.UI.Rects;

/// <summary>The pause between two training matches.</summary>
[ClientUIOverlay(typeof(ClientTopBarOverlayUI), show: false)]
public sealed class ClientTutorialBetweenGamesUI : ClientUIScreen, IRegisteredUI
{
    public SceneObject Build() =>
        TitlePicture.Create(
            Kit.OrnatePanel(
                FromTopLeft(320, 300, 640, 300),
                "training",
                scale: 1,
                Kit.Gilt(new Label("Training"), Top(48, 46), 38),
                Kit.Text("There is more to learn before the mire opens to you.", FromTopLeft(50, 110, 540, 70), 22),
                Kit.Button(
                    "Next Match",
                    At(0.5f, 0, 260, 64, y: 36),
                    new Button { OnClick = ClientTrainingMatchLoaderUI.Enter },
                    ButtonStyle.Gold
                )
            )
        );
}
