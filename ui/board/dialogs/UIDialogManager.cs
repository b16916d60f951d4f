/// <summary>
/// Tracks which of the board's dialogs are open and which are minimised, shows their roots accordingly, and draws the one that
/// was opened last on top. Opening and closing only change the sets; <see cref="_RefreshDialogs"/> shows the result.
/// </summary>
public sealed class UIDialogManager : Component
{
    private const int FirstOrder = 2;

    /// <summary>These are answered on the board itself, so the card in play makes way for them.</summary>
    private const DialogFlag PickOnBoard = DialogFlag.PickBuffsDialog | DialogFlag.PickHeroDialog;

    private static readonly Logger logger = Logging.GetLogger(typeof(UIDialogManager));

    private readonly UIHeroDialog m_herodialog = new();
    private readonly UICardInPlayDialog m_cardinplaydialog = new();
    private readonly UIComboDialog m_combodialog = new();
    private readonly UIPickBuffsDialog m_pickbuffsdialog = new();
    private readonly UIPickHeroDialog m_pickherodialog = new();
    private readonly UIMoveCardsDialog m_movecardsdialog = new();
    private readonly UIPickCardCategoryDialog m_pickcardcategorydialog = new();
    private readonly UIPublicKnowledgeDialog m_publicknowledgedialog = new();
    private readonly UIPickElementDialog m_pickelementdialog = new();
    private readonly UICardStoreDialog m_cardstoredialog = new();
    private readonly UIPlayerInfoDialog m_playerinfodialog = new();
    private readonly UITutorialDialog m_tutorialdialog = new();
    private readonly UIIntroDialog m_introdialog = new();
    private readonly UIPlayerErrorDialog m_playererrordialog = new();
    private readonly UIPickFamilyDialog m_pickfamiliydialog = new();
    private readonly BoardDialog[] m_DialogRoots;
    private readonly List<DialogFlag> m_openDialogs = [];
    private DialogFlag m_OpenDialogFlags;
    private DialogFlag m_MinimizedDialogFlags;
    private int m_dynamicOrderInLayer = FirstOrder;

    public UIDialogManager() =>
        m_DialogRoots = [
            m_combodialog,
            m_herodialog,
            m_pickcardcategorydialog,
            m_pickelementdialog,
            m_movecardsdialog,
            m_cardinplaydialog,
            m_pickbuffsdialog,
            m_pickherodialog,
            m_publicknowledgedialog,
            m_cardstoredialog,
            m_playerinfodialog,
            m_tutorialdialog,
            m_introdialog,
            m_playererrordialog,
            new PlayerThinkingIndicator(),
            m_pickfamiliydialog,
        ];

    [Flags]
    public enum DialogFlag
    {
        None = 0,
        ComboDialog = 1 << 0,

        /// <summary>Has no root: the abilities of buffs use the hero dialog.</summary>
        BuffDialog = 1 << 1,
        HeroDialog = 1 << 2,
        PickCardCategoryDialog = 1 << 3,
        ElementPickerDialog = 1 << 4,
        MoveCardsDialog = 1 << 5,
        CardInPlayDialog = 1 << 6,
        PickBuffsDialog = 1 << 7,
        PickHeroDialog = 1 << 8,
        PublicKnowledgeDialog = 1 << 9,
        CardStoreDialog = 1 << 10,
        PlayerInfoDialog = 1 << 11,
        TutorialDialog = 1 << 12,
        IntroDialog = 1 << 13,
        PlayerErrorDialog = 1 << 14,
        PlayerThinkingDialog = 1 << 15,
        FamilyPickerDialog = 1 << 16,
    }

    public SceneObject Build() =>
        new("Dialogs")
        {
            Rect = Rects.Fill(),
            Components = [this],
            Children = [.. m_DialogRoots.Select(dialog => dialog.Build(this))],
        };

    /// <summary>Returns false, with a warning, if the dialog is open already.</summary>
    public bool _OpenDialog(DialogFlag flag)
    {
        if ((flag & PickOnBoard) != 0)
            _MinimizeDialog(DialogFlag.CardInPlayDialog);
        if (IsDialogOpen(flag))
        {
            logger.LogWarning($"Can't Open Dialog: '{flag}' - (Dialog is aleady open...)");
            return false;
        }

        m_OpenDialogFlags |= flag;
        m_MinimizedDialogFlags &= ~flag;
        m_openDialogs.Add(flag);
        SetCanvasOrderInLayer(flag);
        return true;
    }

    /// <summary>Returns false, with a warning, if the dialog is neither open nor minimised.</summary>
    public bool _CloseDialog(DialogFlag flag)
    {
        if ((flag & PickOnBoard) != 0)
            _MaximizeDialog(DialogFlag.CardInPlayDialog);
        if (((m_OpenDialogFlags | m_MinimizedDialogFlags) & flag) == 0)
        {
            logger.LogWarning($"Can't Close Dialog: '{flag}' - (Dialog is not open...)");
            return false;
        }

        m_OpenDialogFlags &= ~flag;
        m_MinimizedDialogFlags &= ~flag;
        m_openDialogs.Remove(flag);
        if (m_openDialogs.Count == 0)
            ResetDynamicOrdering();
        return true;
    }

    /// <summary>Activates exactly the roots of the open dialogs.</summary>
    public void _RefreshDialogs()
    {
        foreach (var dialog in m_DialogRoots)
            dialog.Object.IsActive = IsDialogOpen(dialog.Flag);
        _UpdateDialogVisibilty();
    }

    /// <summary>Makes the minimised dialogs invisible and lets the pointer through them.</summary>
    public void _UpdateDialogVisibilty()
    {
        foreach (var dialog in m_DialogRoots)
        {
            var isMinimised = (m_MinimizedDialogFlags & dialog.Flag) != 0;
            dialog.Group.Alpha = isMinimised ? 0 : 1;
            dialog.Group.BlocksPointer = !isMinimised;
        }
    }

    public void _MinimizeDialog(DialogFlag flag)
    {
        m_MinimizedDialogFlags |= flag;
        _UpdateDialogVisibilty();
    }

    public void _MaximizeDialog(DialogFlag flag)
    {
        m_MinimizedDialogFlags &= ~flag;
        _UpdateDialogVisibilty();
    }

    /// <summary>True when any of the given dialogs is open.</summary>
    public bool IsDialogOpen(DialogFlag flag) => (m_OpenDialogFlags & flag) != 0;

    /// <summary>Whether a <see cref="PickOnBoardDialog"/> is open.</summary>
    public bool IsPickingOnBoard => IsDialogOpen(PickOnBoard);

    public bool IsCardInPlayDialogOpen() => IsDialogOpen(DialogFlag.CardInPlayDialog);

    /// <summary>Closes everything at once. No dialog calls its handler.</summary>
    public void CloseAllDialogs()
    {
        // These have put blockers over the hand and the lanes, which clearing their flags would leave there.
        if (m_pickbuffsdialog.IsOpen)
            m_pickbuffsdialog.CloseDialog();
        if (m_pickherodialog.IsOpen)
            m_pickherodialog.CloseDialog();

        m_OpenDialogFlags = DialogFlag.None;
        m_MinimizedDialogFlags = DialogFlag.None;
        m_openDialogs.Clear();
        ResetDynamicOrdering();
        _RefreshDialogs();
    }

    public void ShowPlayerThinking(bool show)
    {
        if (show)
            m_OpenDialogFlags |= DialogFlag.PlayerThinkingDialog;
        else
            m_OpenDialogFlags &= ~DialogFlag.PlayerThinkingDialog;
        GetDialog(DialogFlag.PlayerThinkingDialog)!.Object.IsActive = show;
    }

    public DialogFlag GetOpenDialogs() => m_OpenDialogFlags;

    public DialogFlag GetMinimizedDialogs() => m_MinimizedDialogFlags;

    public int GetNextDialogOrder() => m_dynamicOrderInLayer;

    public void ResetDynamicOrdering() => m_dynamicOrderInLayer = FirstOrder;

    public void SetCanvasOrderInLayer(DialogFlag flag) => GetDialog(flag)?.Canvas.Order = m_dynamicOrderInLayer++;

    public BoardDialog? GetDialog(DialogFlag flag) => Array.Find(m_DialogRoots, dialog => dialog.Flag == flag);

    public UIHeroDialog GetHeroDialog() => m_herodialog;

    public UICardInPlayDialog GetCardInPlayDialog() => m_cardinplaydialog;

    public UIComboDialog GetComboDialog() => m_combodialog;

    public UIPickBuffsDialog GetPickBuffsDialog() => m_pickbuffsdialog;

    public UIPickHeroDialog GetPickHeroDialog() => m_pickherodialog;

    public UIMoveCardsDialog GetMoveCardsDialog() => m_movecardsdialog;

    public UIPickCardCategoryDialog GetPickCardCategoryDialog() => m_pickcardcategorydialog;

    public UIPublicKnowledgeDialog GetPublicKnowledgeDialog() => m_publicknowledgedialog;

    public UIPickElementDialog GetPickElementDialog() => m_pickelementdialog;

    public UICardStoreDialog GetCardStoreDialog() => m_cardstoredialog;

    public UIPlayerInfoDialog GetPlayerInfoDialog() => m_playerinfodialog;

    public UITutorialDialog GetTutorialDialog() => m_tutorialdialog;

    public UIIntroDialog GetIntroDialog() => m_introdialog;

    public UIPlayerErrorDialog GetPlayerErrorDialog() => m_playererrordialog;

    public UIPickFamilyDialog GetPickFamilyDialog() => m_pickfamiliydialog;
}
