using static PopupDialog;

/// <content>Leaving the screen, with the last save and its questions.</content>
public sealed partial class ClientDeckBuilderUI
{
    private const string NotSavedText = "The deck could not be saved.";
    private const string NotDeletedText = "The empty deck could not be deleted.";

    public override void OnBackButtonClicked()
    {
        if (cardDetailsContainer.IsShown)
            CloseCardDetails();
        else
            base.OnBackButtonClicked();
    }

    public override void Leave(Action leaveAction)
    {
        cardDetailsContainer.Hide();
        if (LocalPlayer.IsOnline && IsBuilding)
            SubmitUnderConstructionDeck(leaveAction);
        else
            LeaveDeckbuilder(leaveAction);
    }

    /// <summary>
    /// Stores the deck, or deletes it if it is empty, and leaves. The player is asked first if something is wrong with it.
    /// </summary>
    public void SubmitUnderConstructionDeck(Action postSubmitAction)
    {
        // A name that is still being typed belongs to the deck.
        SetDeckName(deckSlotPanel.deckNameInput.Text);
        var deck = deckUnderConstruction!;
        var decks = deckList.Value!;
        var library = cardLibrary.Value!;

        if (deck.NumCards == 0 && !decks.HasDeck(deck.Id))
            LeaveDeckbuilder(postSubmitAction);
        else if (deck.NumCards == 0 && decks.Count > 1)
            DeleteAndLeave(postSubmitAction);
        else if (deck.ValidateError(library) is var error and not DeckConstructionError.None)
            ShowDeckError(error.ToVisibleText(), postSubmitAction);
        else if (deck.ValidateWarning(library) is var warning and not DeckConstructionWarning.None)
            AskToLeave(
                "Deck Warning",
                warning.ToVisibleText(),
                new("Save and Exit", DialogButtonTone.Neutral),
                () => SaveAndLeave(postSubmitAction)
            );
        else
            SaveAndLeave(postSubmitAction);
    }

    /// <summary>Marks all cards as seen, then leaves.</summary>
    public void LeaveDeckbuilder(Action leaveAction)
    {
        newItemTracker.Value?.ViewItems("collections/cards");
        leaveAction();
    }

    private void SaveAndLeave(Action leaveAction) =>
        this.WhileActive.CallUnderCover<DeckConstructionError>(
            reply => deckList.Value!.SubmitDeck(deckUnderConstruction!, reply),
            error =>
            {
                if (error == DeckConstructionError.None)
                    LeaveDeckbuilder(leaveAction);
                else
                    ShowDeckError(error == DeckConstructionError.UnspecifiedError ? NotSavedText : error.ToVisibleText(), leaveAction);
            },
            refusal: DeckConstructionError.UnspecifiedError
        );

    private void DeleteAndLeave(Action leaveAction) =>
        this.WhileActive.CallUnderCover<bool>(
            (reply, _) => deckList.Value!.DeleteDeck(deckUnderConstruction!, reply),
            isDeleted =>
            {
                if (isDeleted)
                    LeaveDeckbuilder(leaveAction);
                else
                    ShowDeckError(NotDeletedText, leaveAction);
            },
            onFailed: static () => Toasts.Show(NotDeletedText, "warning")
        );

    private void ShowDeckError(string text, Action leaveAction) =>
        AskToLeave("Deck Error", text, new("Exit and Discard Changes", DialogButtonTone.Negative), () => LeaveDeckbuilder(leaveAction));

    private void AskToLeave(string title, string body, ButtonConfig exitButton, Action exit) =>
        ShowDialog(
            title,
            body,
            [exitButton, new ButtonConfig("Continue Editing", DialogButtonTone.Positive) { Cancels = true }],
            response =>
            {
                // A lost connection takes the player to the main menu, also while this dialog is open.
                if (response == DialogResponse.Option1 && IsLive)
                    exit();
                else if (response == DialogResponse.Option2 && ClientUI.Instance.CurrentScreen is ClientMainMenuUI)
                    ClientUI.Instance.SwitchScreen<ClientDeckBuilderUI>();
            }
        );
}
