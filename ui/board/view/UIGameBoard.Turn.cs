using CardData;
using static UIDialogManager;

// What the board shows of a turn: the remaining actions, the playable cards and the pass button.
public partial class UIGameBoard
{
    /// <summary>What <see cref="CloseDialogs"/> closes, in this order. The error dialog answers, so it comes last.</summary>
    private static readonly DialogFlag[] WithdrawnDialogs =
    [
        DialogFlag.CardInPlayDialog,
        DialogFlag.HeroDialog,
        DialogFlag.PickHeroDialog,
        DialogFlag.MoveCardsDialog,
        DialogFlag.ElementPickerDialog,
        DialogFlag.FamilyPickerDialog,
        DialogFlag.PickCardCategoryDialog,
        DialogFlag.ComboDialog,
        DialogFlag.PickBuffsDialog,
        DialogFlag.PlayerErrorDialog,
    ];

    private int[] numRestrictedActions = [];
    private int[] numUnRestrictedActions = [];
    private IReadOnlyList<PlayableStatus>? lastPlayability;

    /// <summary>The match has withdrawn the payment of a combo in this phase, and has not asked for an action since.</summary>
    private bool isPaymentWithdrawn;

    public override void CloseDialogs()
    {
        ClearCallbacks();
        UIManager.GetDragCard()?.StopWaiting();
        UIPopupDialog.Close();
        foreach (var flag in WithdrawnDialogs)
        {
            if (UIManager.GetDialogManager()?.GetDialog(flag) is not { IsOpen: true } dialog)
                continue;
            dialog.CloseDialog();
            UIManager.BlockClicks();
            isPaymentWithdrawn |= flag == DialogFlag.ComboDialog;
        }
    }

    public override void SetRemainingActions(
        int restrictedActions,
        int unrestrictedActions,
        int count,
        IReadOnlyList<PlayableStatus>? playability
    )
    {
        // The match sends the playability just before it asks for an action; the events of a card that resolves do not.
        if (playability is not null)
            PutAwayShownCard();

        if (IsCouchPlay)
            UIManager.EnablePassButton(true);
        UIManager.ShowPassButton(IsInFront(CurrentPlayer));
        if (IsInFront(CurrentPlayer))
            UIManager.SetPassButtonText(count == 0 ? "END TURN" : $"END TURN\nDraw {count}");

        lastPlayability = playability;
        UpdateHand(CurrentPlayer, playability);
        ShowActions(restrictedActions, unrestrictedActions, normalisedTime: 1);
    }

    public override void SetRemainingActions(int restrictedActions, int unrestrictedActions) =>
        ShowActions(restrictedActions, unrestrictedActions, normalisedTime: 0);

    /// <summary>The match has already sent what the player can play now: before it asked the script.</summary>
    public override void EndTutorial()
    {
        base.EndTutorial();
        UpdateHand(CurrentPlayer, lastPlayability);
    }

    public override void EndActionPhase()
    {
        base.EndActionPhase();
        isPaymentWithdrawn = false;
        if (!IsCouchPlay)
        {
            UIManager.EnablePassButton(false);
            UIManager.ShowPassButton(false);
        }
        if (!IsTutorial)
            UIManager.ClearHandHighlights();
        ShowActions(0, 0, normalisedTime: 1);
    }

    /// <summary>In couch play the one who is thinking looks at this very screen.</summary>
    public override void BeginThinking() => UIManager.ShowPlayerThinking(!IsCouchPlay);

    public override void EndThinking() => UIManager.ShowPlayerThinking(false);

    public override void ShowPassButton(bool show) => UIManager.ShowPassButton(show);

    public override void EnablePassButtonClick(Action callback) => UIManager.SetPassClickedCallback(callback);

    /// <summary>Outlines the playable cards of the hand at seat 0. A tutorial gives its own hints.</summary>
    public void UpdateHand(int playerID, IReadOnlyList<PlayableStatus>? playability)
    {
        if (!IsInFront(playerID) || IsTutorial)
            return;

        UIManager.ClearHandHighlights();
        if (UIManager.GetCardsInHand() is not { } hand || hand.Count != playability?.Count)
            return;
        foreach (var (card, status) in hand.Zip(playability))
            Outline(seat: 0, card.GetRuntimeCardID(), card.GetAssetID(), status);
    }

    /// <summary>Outlines a card that has entered a hand, during the action phase only.</summary>
    public void SetCardStatus(int playerID, int cardID, int assetID, PlayableStatus playability)
    {
        if (IsActionPhase)
            Outline(LogicalPlayerID(playerID), cardID, assetID, playability);
    }

    private static void Outline(int seat, int cardID, int assetID, PlayableStatus status)
    {
        var outline = status == PlayableStatus.Optimal ? Settings.optimalHighlight : Settings.playableHighlight;
        UIManager.SetHandCardHighlightType(seat, cardID, assetID, outline);
        UIManager.HighlightHandCard(seat, cardID, assetID, status != PlayableStatus.CannotPlay);
    }

    private void ShowActions(int restrictedActions, int unrestrictedActions, float normalisedTime)
    {
        numRestrictedActions[CurrentPlayer] = restrictedActions;
        numUnRestrictedActions[CurrentPlayer] = unrestrictedActions;
        UIManager.SetGameTimer(
            LogicalPlayerID(CurrentPlayer),
            normalisedTime,
            restrictedActions,
            unrestrictedActions,
            UITimer.TimerPosition.Centre
        );
    }
}
