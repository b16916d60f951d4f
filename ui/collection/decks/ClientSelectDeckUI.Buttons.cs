using static Engine.UI.Rects;
using static PopupDialog;
using static ScreenParts;

/// <content>The row of buttons below the list, and what they do.</content>
public sealed partial class ClientSelectDeckUI
{
    private const float MainButtonWidth = 264;
    private const float MaxButtonPitch = 220;

    /// <summary>The room between the delete button and the main button.</summary>
    private const float SideButtonsWidth = 846;

    private void ConfigureButtons()
    {
        foreach (var old in buttonRow.Children.ToArray())
            old.DestroyNow();
        onDeckHighlighted = null;

        var isGateOpen = ClientMenuOptionController.Instance.IsOnboardingMenuOptionEnabled(MenuOptionType.DeckbuilderEdit);
        var allowsEdit = options.HasFlag(SelectDeckUIOptions.AllowEdit);
        createButton.Object.IsActive = AllowsGated(SelectDeckUIOptions.AllowCreate);

        // From right to left. The first is the screen's gold button.
        DeckAction[] actions =
        [
            new("PLAY", options.HasFlag(SelectDeckUIOptions.AllowChoose), IsPlayable, Choose),
            new("EDIT", allowsEdit, IsUserDeck, deck => OpenBuilder((UserDeck)deck!)),
            new("PLAYMAT", allowsEdit, IsUserDeck, deck => ChoosePlaymat((UserDeck)deck!)),
            new("CARD BACK", allowsEdit, IsUserDeck, deck => ChooseCardBack((UserDeck)deck!)),
            new("DUPLICATE", AllowsGated(SelectDeckUIOptions.AllowDuplication), static deck => deck is not null, deck => Duplicate(deck!)),
            new("IMPORT", AllowsGated(SelectDeckUIOptions.AllowImport), static _ => true, _ => Import()),
        ];
        var offered = Array.FindAll(actions, static action => action.IsOffered);
        var pitch = Math.Min(MaxButtonPitch, SideButtonsWidth / Math.Max(1, offered.Length - 1));
        foreach (var (index, action) in offered.Index())
        {
            if (index == 0)
                AddButton(action, At(1, 0.5f, MainButtonWidth, 72, x: -24), ButtonStyle.Gold, size: 34);
            else
                AddButton(
                    action,
                    At(1, 0.5f, pitch - 10, 56, x: -MainButtonWidth - 36 - (index - 1) * pitch),
                    ButtonStyle.Lacquer,
                    size: 22
                );
        }

        if (AllowsGated(SelectDeckUIOptions.AllowDelete))
        {
            var delete = new DeckAction("", IsOffered: true, CanDelete, deck => AskToDelete((UserDeck)deck!));
            var deleteButton = AddButton(delete, At(0, 0.5f, 110, 56, x: 24), ButtonStyle.Ember, size: 22).WithTooltip("Delete this deck");
            deleteButton.Name = "Delete deck";
            deleteButton.Get<PointerResponse>()!.Body.Add(Kit.Icon("delete", Center(36, 36)));
        }

        var hint = buttonRow.Add(Kit.Text("Select a deck", Center(400, 40), 22, Palette.Quiet));
        onDeckHighlighted += deck => hint.IsActive = deck is null && deckList.Value?.Count > 0;

        bool AllowsGated(SelectDeckUIOptions option) => isGateOpen && options.HasFlag(option);
    }

    private SceneObject AddButton(DeckAction action, RectPlacement rect, string style, float size)
    {
        var button = buttonRow.Add(Kit.Button(action.Label, rect, new Button { OnClick = () => action.Run(highlightedDeck) }, style, size));
        onDeckHighlighted += deck => button.IsActive = action.IsShownFor(deck);
        return button;
    }

    private static bool IsUserDeck(IDeck? deck) => deck is UserDeck;

    private static void OpenBuilder(UserDeck deck) =>
        ClientUI.Instance.SwitchScreen<ClientDeckBuilderUI>()?.Configure(deck, ClientDeckBuilderUI.BuildDeckUIOptions.AllowBuilding);

    private bool CanDelete(IDeck? deck) => deck is UserDeck && deckList.Value?.Count > 1;

    private void Choose(IDeck? deck)
    {
        var callback = onDeckSelected;
        onDeckSelected = null;
        callback?.Invoke(deck);
        PlaySound("PlayButton");
    }

    /// <summary>Tells the player if there is no room.</summary>
    private bool HasRoomForDeck()
    {
        if (deckList.Value is not { IsFull: true } full)
            return true;
        Toasts.Show($"You have {full.Count} decks. Delete one first.", "warning");
        PlaySound("UIFailAction");
        return false;
    }

    private void CreateDeck()
    {
        if (!HasRoomForDeck())
            return;
        OpenBuilder(UserDeck.Empty());
        HighlightedDeck = null;
        PlaySound("NextScreen");
    }

    private void Duplicate(IDeck deck)
    {
        if (!deckList.IsAvailable || !HasRoomForDeck())
            return;
        var copy = UserDeck.FromDeck(deck);
        var takenNames = deckList.Value.AllDecks.Select(static listed => listed.FrontFacingName).ToHashSet();
        copy.FrontFacingName = DeckNames.GenerateDuplicatedDeckFileName(deck.FrontFacingName, takenNames);

        // Until the reply, the cover takes further clicks, which would store more copies under the same name.
        this.WhileActive.CallUnderCover<DeckConstructionError>(
            reply => deckList.Value.SubmitDeck(copy, reply),
            error =>
            {
                if (error == DeckConstructionError.None)
                    RefreshUI();
            },
            refusal: DeckConstructionError.UnspecifiedError
        );
    }

    private void Import()
    {
        if (!HasRoomForDeck())
            return;
        if (UserDeck.FromBase64EncodeString(World.Get<Platform>().ClipboardText) is { } deck)
            OpenBuilder(deck);
        else
            ShowDialogOneButton("Import Failed", "Invalid Duskmire deck token found on clipboard", "OK");
    }

    private void ChooseCardBack(UserDeck deck)
    {
        var chooser = new UnlockableChooser<CardBack>(
            () => deckList.Value?.GetDeckCardback(deck),
            (cardBack, onChanged) => deckList.Value?.SetDeckCardback(deck, cardBack, onChanged)
        );
        ClientUI.Instance.SwitchScreen<ClientUIUnlockCardBacks>()?.Configure(chooser, shutOnSelect: true, supportsNonSelection: true);
    }

    private void ChoosePlaymat(UserDeck deck)
    {
        var chooser = new UnlockableChooser<Playmat>(
            () => deckList.Value?.GetDeckPlaymat(deck),
            (playmat, onChanged) => deckList.Value?.SetDeckPlaymat(deck, playmat, onChanged)
        );
        ClientUI.Instance.SwitchScreen<ClientUIUnlockPlaymats>()?.Configure(chooser, shutOnSelect: true, supportsNonSelection: true);
    }

    private void AskToDelete(UserDeck deck)
    {
        ShowDialog(
            "Delete Deck",
            $"Are you sure you want to delete the deck \"{RichText.Escape(deck.FrontFacingName)}\"?",
            [new ButtonConfig("Cancel", DialogButtonTone.Neutral), new ButtonConfig("Delete", DialogButtonTone.Negative)],
            response =>
            {
                if (response == DialogResponse.Option2)
                    this.WhileActive.CallUnderCover<bool>(
                        reply => deckList.Value!.DeleteDeck(deck, reply),
                        _ => RefreshUI(),
                        refusal: false
                    );
            }
        );
    }

    /// <param name="IsOffered">Whether this visit has the button at all.</param>
    /// <param name="IsShownFor">Whether the button shows while a deck, or none, is highlighted.</param>
    private sealed record DeckAction(string Label, bool IsOffered, Func<IDeck?, bool> IsShownFor, Action<IDeck?> Run);
}
