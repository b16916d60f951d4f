using static Engine.UI.Rects;

/// <summary>Tells a player without printed cards what scanning them brings.</summary>
public sealed class ScanCardUpsellUI : ClientInfoPopupOverlay, IRegisteredUI
{
    /// <summary>The dots of the card in the picture.</summary>
    private const ulong SampleCode = 0x5A31_C7E2_904B_6D93;

    protected override Color LightColor => Color32.Parse("#3CB878");

    /// <summary>After a match, "Add Friend" and "Rematch" stand below the footer.</summary>
    protected override float TextLift => 30;

    /// <summary>During the training a player cannot reach the main menu at all.</summary>
    private static bool IsScanButtonVisible =>
        ClientUI.Instance.OnboardingController.HasCompletedTrainingGames
        && ClientMenuOptionController.Instance.IsOnboardingMenuOptionEnabled(MenuOptionType.Scan);

    /// <summary>Returns true at most once in a run of the program, so the caller must then show the sequence.</summary>
    /// <param name="careAboutScanButtonVisibility">Stay silent while onboarding has not opened the main menu's entry.</param>
    public static bool ShouldShow(bool careAboutScanButtonVisibility)
    {
        var state = World.Current.Get<RunState>();
        if (state.seenScanningUpsell || LocalPlayer.Get<CardLibraryClient>()?.GetTotalPhysicalCards() is not 0)
            return false;
        if (careAboutScanButtonVisibility && !IsScanButtonVisible)
            return false;
        state.seenScanningUpsell = true;
        return true;
    }

    public SceneObject Build()
    {
        var samples = CardsAsset
            .Instance.AllCards.Where(static card => card is { IsAction: true, rarity: CardAsset.Rarity.Mythic })
            .Take(3)
            .ToList();
        var chosen = BuildPrintedCard(samples.ElementAtOrDefault(0));
        var corners = Kit.Plate("viewfinder", Center(290, 346));
        corners.Get<Image>()!.ReceivesPointer = false;

        var popup = BuildPopup(
            hasLaurel: false,
            BuildCard(samples.ElementAtOrDefault(1), Center(160, 224, -230, -16)).Tilted(9),
            BuildCard(samples.ElementAtOrDefault(2), Center(160, 224, 230, -16)).Tilted(-9),
            chosen,
            corners
        );
        ConfigureButton(buttonText: null, buttonAction: null);
        ConfigureImage(sprite: null);
        return popup;
    }

    protected override void OnEnabled()
    {
        const string benefits = "Printed cards gain levels as you play. Find <color=#fff>Scan Cards</color> in the main menu.";
        const string howToHold = "Hold it by its edges in good light, so that no finger covers the dots.";
        var isOnScanningScreen = ClientUI.Instance.CurrentScreen is ClientARCameraUI;
        ConfigureText(
            "Printed Cards",
            "Hold a <color=#fff>printed card</color> to your camera, and it is yours",
            isOnScanningScreen ? howToHold : benefits
        );
    }

    /// <summary>A printed card that the camera has read, with every dot in view.</summary>
    private static SceneObject BuildPrintedCard(CardAsset? card)
    {
        const float faceWidth = 172;
        var unitsPerMillimetre = faceWidth / PrintedCard.Face.Width;
        var size = PrintedCard.Size * unitsPerMillimetre;
        var paper = BuildShape("Printed card", Center(size.X, size.Y), Color.White, PrintedCard.CornerRadius * unitsPerMillimetre);
        var dots = PrintedCard.CreateMarkData().MarkLayout2d.UnscaledMarkPoints!;
        var diameter = PrintedCard.DotDiameter * unitsPerMillimetre;
        foreach (var (i, dot) in dots.Index())
        {
            if (((SampleCode >> i) & 1) == 0)
                continue;
            var place = (dot - PrintedCard.Size / 2) * unitsPerMillimetre;
            paper.Add(BuildShape("Dot", Center(diameter, diameter, place.X, -place.Y), Color.Black, diameter));
        }
        paper.Add(BuildCard(card, Center(faceWidth, PrintedCard.Face.Height * unitsPerMillimetre)));
        paper.Add(new SceneObject("Glow") { Components = [new CardEdgeGlow { Color = ARTrackedCardUI.OwnColor, Unit = 0.4f }] });
        paper.Add(Kit.Icon("button-round", At(1, 1, 54, 54, 16, 16))).Add(Kit.Icon("accept", Fill(11)));

        return paper;
    }

    private static SceneObject BuildShape(string name, RectPlacement rect, Color color, float cornerRadius) =>
        new(name, rect)
        {
            Components =
            [
                new CoverImage
                {
                    Color = color,
                    CornerRadius = cornerRadius,
                    ReceivesPointer = false,
                },
            ],
        };

    private static SceneObject BuildCard(CardAsset? card, RectPlacement rect) =>
        UICardSimple.Build(rect, new UICardSimple { Asset = card }, receivesPointer: false);

    private sealed class RunState
    {
        public bool seenScanningUpsell;
    }
}
