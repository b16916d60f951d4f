using System.Globalization;
using Tarvel.Infrastructure;
using static Engine.UI.Rects;
using static ScreenParts;

/// <summary>One card of the deck builder's grid, with the copies that are left, or with a lock and its crafting cost.</summary>
public sealed class UICardLibrarySlot(NetworkBehaviourRef<NewItemTrackerClient> newItemTracker) : UICardLibraryDragSource
{
    public const float CardWidth = 170;

    private const float FadeSeconds = 0.1f;

    private static readonly Color32 UnownedTint = new(160, 160, 160);

    private readonly UICardSimple uiCard = new() { m_HDRender = false };
    private readonly CoverImage uiCardBack = BoardParts.CardBack(cornerRadius: 9);
    private readonly Button button = new();

    private UmBongo effectShader = null!;
    private SceneObject body = null!;
    private SceneObject newCardHalo = null!;
    private SceneObject topFlashTextContainer = null!;
    private SceneObject topFlashImageContainer = null!;
    private SceneObject bottomFlash = null!;
    private SceneObject bottomFlashLarge = null!;
    private Routine? reveal;
    private uint ownedCopies;
    private uint deckCopies;

    public ClientDeckBuilderUI.BuildDeckUIOptions buildDeckOptions { get; set; }

    public Label numCopiesText { get; } = new();

    /// <summary>The crafting cost of a card that the player lacks.</summary>
    public Label bottomFlashText { get; } = new();

    public override CardAsset? CardAsset => uiCard.Asset;

    public override bool IsAvailable => ownedCopies > 0;

    /// <summary>Whether the face is drawn, and no longer hidden by the back.</summary>
    public bool IsRevealed => uiCard.HasFace && !uiCardBack.Object.IsActive;

    public bool IsMarkedAsNew => topFlashTextContainer.IsActive;

    public uint OwnedCopies
    {
        get => ownedCopies;
        set
        {
            ownedCopies = value;
            ShowMarks();
            ShowCopies();
        }
    }

    public uint DeckCopies
    {
        get => deckCopies;
        set
        {
            deckCopies = value;
            ShowCopies();
        }
    }

    private int CraftingCost => CardAsset is { } card ? CardFragmentConverters.Instance.GetCraftingCost(card) : 0;

    /// <summary>The path of a card's new-item mark.</summary>
    public static string[] GetUnseenItemKey(CardAsset card) => ["collections", "cards", card.id.ToString(CultureInfo.InvariantCulture)];

    public SceneObject Build()
    {
        var face = UICardSimple.Build(Fill(), uiCard, receivesPointer: false);
        effectShader = face.Get<UmBongo>()!;
        effectShader.colour = 0;
        newCardHalo = Halo(Fill(-19), Color32.Parse("#FFC860"));
        topFlashTextContainer = Kit.Tag(new Label("NEW"), At(1, 1, 80, 32, x: 5, y: -24));
        topFlashImageContainer = Lock(Center(52, 52, y: 40));
        bottomFlash = Cost(At(0.5f, 0, 92, 28, y: -25), bottomFlashText);
        bottomFlashLarge = Kit.Tag(new Label("Coming soon"), Center(176, 34, y: -14), "tag-violet");
        var copies = Kit.Count(At(0.5f, 0, 66, 28, y: -25), numCopiesText);
        numCopiesText.Size = 19;

        body = new SceneObject("Body") { Rect = CardRect(CardWidth, y: 10) }.With(
            newCardHalo,
            face,
            Picture(Fill(), uiCardBack),
            topFlashImageContainer,
            copies,
            bottomFlash,
            bottomFlashLarge,
            topFlashTextContainer
        );
        var slot = Kit.Pressable("Card slot", Fill(), button, body);
        body.Get<UITintMulticaster>()!.broadcastList = [];
        slot.Get<PointerResponse>()!.HoverScale = 1.035f;
        slot.Get<PointerResponse>()!.PressDepth = 0.02f;
        slot.Get<ControlSound>()!.Sound = "";
        slot.Add(this);
        slot.Add(new UICardLibraryDrag(this));
        return slot;
    }

    /// <summary>Shows a card, or nothing for null. A face that is not drawn yet lies behind a card back, which then fades.</summary>
    public void SetCardAsset(CardAsset? cardAsset)
    {
        reveal?.Stop();
        uiCard.Asset = cardAsset;
        body.IsActive = cardAsset is not null;
        var needsReveal = cardAsset is not null && !uiCard.HasFace;
        uiCardBack.Object.IsActive = needsReveal;
        uiCardBack.Alpha = 1;
        if (needsReveal && IsLive)
            reveal = Run(Reveal());
    }

    public void UpdateCraftingBalance(int craftingBalance)
    {
        if (!IsAvailable)
            bottomFlashText.Color = craftingBalance < CraftingCost ? Palette.Warning : Color.White;
    }

    public void AddOnClickHandler(Action<UICardLibrarySlot> onClicked) => button.Clicked += () => onClicked(this);

    private IEnumerator<Wait?> Reveal()
    {
        // A face whose job has left the queue is drawn in this frame.
        while (UICardManager.IsJobInQueue(CardAsset!.id))
            yield return null;
        for (var elapsed = Clock.Step; elapsed < FadeSeconds; elapsed += Clock.Step)
        {
            uiCardBack.Alpha = 1 - elapsed / FadeSeconds;
            yield return null;
        }
        uiCardBack.Object.IsActive = false;
    }

    private void ShowMarks()
    {
        if (CardAsset is not { } card)
            return;
        var shaderType = IsAvailable ? UmBongo.ShaderType.CardMask : UmBongo.ShaderType.CardMaskOverBright;
        if (effectShader.shadertype != shaderType)
            effectShader.shadertype = shaderType;
        uiCard.Image.Color = IsAvailable ? Color.White : UnownedTint;
        topFlashImageContainer.IsActive = !IsAvailable;
        bottomFlash.IsActive = !IsAvailable;
        if (!IsAvailable)
            bottomFlashText.Text = CraftingCost.ToString(CultureInfo.InvariantCulture);
        bottomFlashLarge.IsActive = card.m_Wave > UserDeck.HIGHEST_SUPPORTED_WAVE;
        topFlashTextContainer.IsActive = newItemTracker.IsAvailable && newItemTracker.Value.HasNewItem(GetUnseenItemKey(card));
        newCardHalo.IsActive = topFlashTextContainer.IsActive;
    }

    private void ShowCopies()
    {
        numCopiesText.Object.Parent!.IsActive = IsAvailable;
        if (CardAsset is not { } card)
            return;
        if (buildDeckOptions != ClientDeckBuilderUI.BuildDeckUIOptions.AllowBuilding)
        {
            numCopiesText.Text = $"x {ownedCopies}";
            numCopiesText.Color = Color.White;
            return;
        }

        var left = ownedCopies - Math.Min(deckCopies, ownedCopies);
        var isUsedUp = left == 0 || deckCopies >= UserDeck.MaxCopiesOf(card);
        numCopiesText.Text = $"{left}/{ownedCopies}";
        numCopiesText.Color = isUsedUp ? Palette.Warning : Color.White;
    }
}
