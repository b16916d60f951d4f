using static Engine.UI.Rects;
using static ScreenParts;

/// <summary>Shows the points that booster cards have earned, and the way to the next reward.</summary>
[ClientUIOverlay(typeof(ClientUserProfilePageButtonsUI), show: true)]
[ClientUINavigationReplaceGroup(ClientUserProfilePageButtonsUI.ReplaceGroup)]
[ClientKeepARInBackground]
public sealed class ClientTributeStatusUI : ClientOnlineScreen, IRegisteredUI
{
    private readonly Label myTotalScansText = new();
    private readonly Label otherTotalScansText = new();
    private readonly Label myDifferentCardsText = new();
    private readonly Label otherDifferentCardsText = new();
    private readonly Label boosterPointsText = new();
    private readonly Slider boosterProgressSlider = new();
    private readonly Label boosterProgressMinText = new();
    private readonly Label boosterProgressMaxText = new();
    private readonly Label nextUnlockText = new();
    private SceneObject boosterPackImage = null!;
    private SceneObject lootChestImage = null!;
    private bool dirty;

    public ClientTributeStatusUI() => PageTitle = "Tribute";

    public SceneObject Build()
    {
        boosterPackImage = Kit.Icon("booster-none", FromTopLeft(930, 196, 220, 308)).Tilted(-3);
        lootChestImage = Kit.Icon("chest", FromTopLeft(905, 270, 270, 270));
        var points = Kit.OrnatePanel(
            FromTopLeft(40, 176, 780, 236),
            "scan",
            scale: 0.8f,
            Caption(new Label("BOOSTER POINTS"), FromTopLeft(40, 40, 700, 26), 18),
            Kit.Gilt(boosterPointsText, FromTopLeft(40, 60, 700, 96), 84),
            Kit.ProgressBar(FromTopLeft(120, 170, 540, 24), boosterProgressSlider),
            Kit.Title(boosterProgressMinText, FromTopLeft(30, 164, 80, 34), 24, Palette.Quiet, TextAlignment.MiddleRight),
            Kit.Title(boosterProgressMaxText, FromTopLeft(670, 164, 80, 34), 24, Palette.Gold, TextAlignment.MiddleLeft)
        );
        return ScreenFrame.Create(
            "Tribute",
            "hall",
            Shades.Rays(FromTopLeft(740, 70, 600, 600), Color32.Parse("#FFC870B0")),
            Kit.Icon("plinth", FromTopLeft(880, 486, 320, 103)),
            boosterPackImage,
            lootChestImage,
            Shades.Spot(FromTopLeft(800, 560, 480, 150), alpha: 0.85f),
            Caption(new Label("NEXT REWARD"), FromTopLeft(860, 598, 360, 24), 17),
            Kit.Gilt(nextUnlockText, FromTopLeft(860, 620, 360, 50), 38),
            points,
            BuildScans(x: 44, "tribute-storm", "Scans of your cards", myTotalScansText, myDifferentCardsText),
            BuildScans(x: 438, "tribute-nature", "Scans of friends’ cards", otherTotalScansText, otherDifferentCardsText),
            Kit.Button("More info", FromTopLeft(170, 622, 240, 64), new Button { OnClick = MoreInfo }),
            Kit.Button("Scan cards", FromTopLeft(450, 622, 240, 64), new Button { OnClick = ScanCards })
        );
    }

    protected override void OnShown()
    {
        var tributeClient = LocalPlayer.Get<TributeClient>()!;
        this.WhileActive.Subscribe(() => tributeClient.OnChanged += SetDirty, () => tributeClient.OnChanged -= SetDirty);
        SetUp(tributeClient);
    }

    protected override void OnUpdate()
    {
        if (dirty && LocalPlayer.Get<TributeClient>() is { } tributeClient)
            SetUp(tributeClient);
    }

    private static SceneObject BuildScans(float x, string picture, string heading, Label total, Label cards) =>
        Kit.Plate(
            "panel",
            FromTopLeft(x, 430, 378, 168),
            Picture(At(0, 0.5f, 124, 124, x: 22), new CoverImage(Sprites[picture]) { CornerRadius = 10 }),
            Kit.Name(new Label(heading), FromTopLeft(156, 22, 206, 32), 22, TextAlignment.MiddleCenter),
            Kit.Title(total, FromTopLeft(156, 52, 206, 62), 54, Palette.Number),
            Kit.Text(cards, FromTopLeft(156, 116, 206, 28), 18, Palette.Quiet)
        );

    private static string DescribeCards(int count) => count == 1 ? "[ across 1 card ]" : $"[ across {count} cards ]";

    private static void ScanCards() => ClientUI.Instance.SwitchScreen<ClientARCameraUI>();

    private static void MoreInfo() => ClientTributeMoreInfoUI.ShowPopupSequence();

    /// <summary>One scan changes several values. They are drawn once, in the next update.</summary>
    private void SetDirty() => dirty = true;

    private void SetUp(TributeClient tribute)
    {
        dirty = false;
        myTotalScansText.Text = $"{tribute.TotalMyTributeCardScans}";
        otherTotalScansText.Text = $"{tribute.TotalOtherTributeCardScans}";
        myDifferentCardsText.Text = DescribeCards(tribute.NumDifferentMyTributeCards);
        otherDifferentCardsText.Text = DescribeCards(tribute.NumDifferentOtherTributeCards);
        boosterPointsText.Text = $"{tribute.TributePoints}";
        var span = Math.Max(1, tribute.NextBoosterTarget - tribute.LastBoosterTarget);
        boosterProgressSlider.Value = (float)(tribute.TributePoints - tribute.LastBoosterTarget) / span;
        boosterProgressMinText.Text = $"{tribute.LastBoosterTarget}";
        boosterProgressMaxText.Text = $"{tribute.NextBoosterTarget}";
        nextUnlockText.Text = tribute.WillGiveBoosterPackNext ? "BOOSTER PACK" : "LOOT CHEST";
        boosterPackImage.IsActive = tribute.WillGiveBoosterPackNext;
        lootChestImage.IsActive = !tribute.WillGiveBoosterPackNext;
    }
}
