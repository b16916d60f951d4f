using static Engine.UI.Rects;

/// <summary>
/// Scans printed cards with the camera, and lists those that were found during the visit. The camera keeps running behind the
/// screens that have a <see cref="ClientKeepARInBackgroundAttribute"/>.
/// </summary>
[ClientTopBar(ClientTopBarAttribute.TopLeftButtonFunctionType.Back, showHomeButton: false, lowProfileMode: true)]
public sealed class ClientARCameraUI : ClientOnlineScreen, IRegisteredUI
{
    private const string DefaultLeaderboard = LeaderboardActivities.MostTributePoints;

    private static readonly Logger logger = Logging.GetLogger(typeof(ClientARCameraUI));

    private readonly ARCameraIntegration cameraIntegration;
    private readonly ARCardStatusTracker arCardStatusTracker;
    private readonly ARCardListToggle arCardListToggle = new();
    private readonly ARBackgroundDarkener backgroundDarkener = new();
    private readonly Button cardsFoundHeaderButton = new();
    private readonly Label cardsFoundText = new();
    private readonly List<ARListedCardUI> listedCardUIs = [];
    private readonly SceneObject flyers = UIRoot.OnLayer(UILayers.Effects);
    private SceneObject tributeButtonsPanel = null!;

    public ClientARCameraUI()
    {
        cameraIntegration = new ARCameraIntegration(this);
        arCardStatusTracker = new ARCardStatusTracker(this, cameraIntegration);
    }

    /// <summary>True from the start of the camera to its end, also while a status screen lies on top.</summary>
    public bool activePossiblyInBackground { get; private set; }

    /// <summary>The rows of this visit, oldest first.</summary>
    public IReadOnlyList<ARListedCardUI> ListedCards => listedCardUIs;

    private static ClientUI UI => ClientUI.Instance;

    public static void ReturnToAR() => UI.SwitchScreen<ClientARCameraUI>(NavigationMode.Unwind);

    public SceneObject Build()
    {
        // These two stay active while another screen is current.
        UI.Object.Add(cameraIntegration.Build());
        UI.Object.Add(backgroundDarkener.Build());
        Object.Add(cameraIntegration);
        Object.Add(arCardStatusTracker);
        Object.Add(arCardListToggle);

        var screen = ScreenFrame.Create("Scanning");
        screen.GetInChildren<ScreenBackdrop>()!.Object.Add(Kit.Icon("viewfinder", Center(220, 220))).Add(Kit.Icon("scan", Center(96, 96)));
        screen.Add(arCardListToggle.Build(cardsFoundHeaderButton, cardsFoundText));
        screen.Add(new ARTributePanelUI().Build());
        screen.Add(flyers);
        tributeButtonsPanel = arCardListToggle.Content.Add(BuildTributeButtons());
        UpdateCardBatchButtons();
        return screen;
    }

    public void StartCamera()
    {
        if (IsLive)
            Run(StartCameraAtEndOfFrame());
    }

    public void OnCardSucceeded(ARCardStatusTracker.ActiveCard newCard)
    {
        GetOrAddRow(newCard).SetUp(newCard);
        UpdateCardBatchButtons();
    }

    public void OnTributeCardSucceeded(ARCardStatusTracker.ActiveCard newCard)
    {
        if (!tributeButtonsPanel.IsActive)
        {
            tributeButtonsPanel.MoveToFirst();
            tributeButtonsPanel.IsActive = true;
        }
        GetOrAddRow(newCard).SetUpTribute(newCard);
        UpdateCardBatchButtons();
    }

    public void OnTrackedCardPoked(ARTrackedCardUI trackedCardUI)
    {
        if (!IsLive || trackedCardUI.Card?.listedCardUI is not { } row)
            return;
        arCardListToggle.ScrollTo(row);
        ARCardToUIFlyer.Spawn(flyers, trackedCardUI, UIRoot.Instance.Camera, row, arCardListToggle);
    }

    public void StartAutoFocus()
    {
        if (!UI.SuppressBackground)
            return;
        logger.Log("Poked the background");
        cameraIntegration.CameraBehaviour.VexilCam!.StartAutoFocus();
    }

    protected override void OnShown()
    {
        if (activePossiblyInBackground)
            return;
        if (!VexilCam.isSupported())
        {
            const string body = "Sorry, scanning cards is not supported on this device. Please try on another.";
            PopupDialog.ShowDialogOneButton("Not Supported", body, "OK", NavigateBackIfShown);
            return;
        }

        if (ScanCardUpsellUI.ShouldShow(careAboutScanButtonVisibility: false) && UI.RunSequence<ScanCardUpsellUI>() is { } upsell)
            upsell.WhenDone(StartCamera);
        else
            StartCamera();
    }

    /// <summary>For the button of a dialog, which may outlast the screen.</summary>
    internal void NavigateBackIfShown()
    {
        if (IsLive)
            UI.NavigateBack();
    }

    private static SceneObject BuildTributeButtons()
    {
        return new SceneObject("Tribute buttons")
        {
            Rect = Center(272, 0),
            IsActive = false,
            Children =
            [
                Entry("Tribute status", VisitTributeStatus),
                Entry("Leaderboards", VisitTributeLeaderboards),
                Entry("More info", VisitTributeMoreInfo),
            ],
        }.AsColumn(gap: 6, top: 4, bottom: 4);

        static SceneObject Entry(string text, Action onClick) => Kit.Button(text, Top(50), new Button { OnClick = onClick });
    }

    private static void VisitTributeStatus() => UI.SwitchScreen<ClientTributeStatusUI>();

    private static void VisitTributeLeaderboards()
    {
        var leaderboards = UI.GetScreen<ClientLeaderboardsUI>()!;
        var showsTribute =
            leaderboards.ActivityNameToShow
            is LeaderboardActivities.MostScannedCard
                or LeaderboardActivities.MostScannedCollection
                or LeaderboardActivities.MostTributePoints;
        if (!showsTribute)
            leaderboards.ActivityNameToShow = DefaultLeaderboard;
        UI.SwitchScreen(leaderboards);
    }

    private static void VisitTributeMoreInfo() => ClientTributeMoreInfoUI.ShowPopupSequence();

    /// <summary>
    /// The switch that shows this screen raises its event later in the frame, and must not reach <see cref="OnScreenChanged"/>.
    /// </summary>
    private IEnumerator<Wait?> StartCameraAtEndOfFrame()
    {
        yield return Wait.EndOfFrame;
        if (activePossiblyInBackground)
            yield break;
        UI.OnScreenChanged += OnScreenChanged;
        cameraIntegration.StartActivatingCamera();
        activePossiblyInBackground = true;
        World.Get<Platform>().StaysAwake = true;
    }

    private void OnScreenChanged(ClientUIScreen? uiScreen)
    {
        var keepsCamera = uiScreen?.GetType().IsDefined(typeof(ClientKeepARInBackgroundAttribute), inherit: true) == true;
        if (uiScreen == this)
            backgroundDarkener.Hide();
        else if (keepsCamera && UI.NavigationStackContains(this))
            backgroundDarkener.Show();
        else
            ShutDown();
    }

    private void ShutDown()
    {
        // The first printed card ends onboarding, which opens the menu's entries.
        UI.GetScreen<ClientMainMenuUI>()?.RefreshButtonState();
        ClearListedCards();
        backgroundDarkener.HideImmediately();
        UI.OnScreenChanged -= OnScreenChanged;
        cameraIntegration.DeactivateCamera();
        activePossiblyInBackground = false;
        World.Get<Platform>().StaysAwake = false;
    }

    private ARListedCardUI GetOrAddRow(ARCardStatusTracker.ActiveCard card)
    {
        if (card.listedCardUI is { } existing)
            return existing;
        var row = new ARListedCardUI();
        arCardListToggle.Content.Add(row.Build()).MoveToFirst();
        listedCardUIs.Add(row);
        card.listedCardUI = row;
        return row;
    }

    private void ClearListedCards()
    {
        foreach (var row in listedCardUIs)
            row.Object.Destroy();
        listedCardUIs.Clear();
        tributeButtonsPanel.IsActive = false;
        arCardStatusTracker.ClearActiveCardsHere();
        arCardListToggle.OnListCleared();
        UpdateCardBatchButtons();
    }

    private void UpdateCardBatchButtons()
    {
        var count = listedCardUIs.Count;
        cardsFoundHeaderButton.IsInteractable = count > 0;
        cardsFoundText.Text = count == 1 ? "1 <size=20>CARD FOUND</size>" : $"{count} <size=20>CARDS FOUND</size>";
    }
}
