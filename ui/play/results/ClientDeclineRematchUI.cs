using static Engine.UI.Rects;

/// <summary>Asks for the answer to the other player's offer of a rematch, once the awards are over. The overlay ends it.</summary>
public sealed class ClientDeclineRematchUI : ClientUIFullScreenSequence, IRegisteredUI
{
    private readonly CardArtImage portrait = new();
    private readonly Label question = new();

    public MatchEndDigest matchEndDigest { get; set; } = new();

    private static ClientEndMatchOverlayUI Overlay => ClientUI.Instance.GetOverlay<ClientEndMatchOverlayUI>()!;

    /// <summary>Its buttons are away from where "Continue" was, so that one click too many does not answer it.</summary>
    public SceneObject Build() =>
        AwardStage.Create(
            "Rematch offer",
            new CanvasGroup(),
            Shades.Rays(Around(640, 330, 1100, 1100), Color32.Parse("#FFA04080")),
            Kit.OrnatePanel(
                Around(640, 330, 640, 420),
                "refresh",
                scale: 1,
                Kit.Gilt(new Label("Rematch?"), Top(48, 46), 38),
                Kit.Avatar(Around(320, 178, 140, 140), portrait),
                Kit.Name(question, Around(320, 280, 540, 40), 28, TextAlignment.MiddleCenter),
                Kit.Button(
                    "Decline",
                    Around(202, 350, 220, 64),
                    new Button { OnClick = static () => Overlay.OnDeclineRematchClicked() },
                    ButtonStyle.Ember
                ),
                Kit.Button(
                    "Accept",
                    Around(438, 350, 220, 64),
                    new Button { OnClick = static () => Overlay.OnOfferRematchClicked() },
                    ButtonStyle.Gold
                )
            )
        );

    protected override void OnEnabled()
    {
        var opponent = matchEndDigest.playersInMatch.Find(static player => !player.isCurrentPlayer);
        portrait.CardID = opponent?.selectedDeckHeroId;
        question.Text = $"{opponent?.displayName ?? "Your opponent"} wants to play again.";
    }
}
