using Events;

/// <summary>
/// A person on this device, who answers through the board. If two people share the board, the first seat owns it and does what must
/// happen only once.
/// </summary>
public sealed class LocalController : SeatComponent
{
    private UIBaseBoard ui = null!;
    private Task? loading;

    /// <summary>Decides what the person may do; only in a tutorial.</summary>
    internal TutorialPlayerBase? tutorial { get; set; }

    /// <summary>The name, which depends only on the seat.</summary>
    public override string Name
    {
        get => $"Player {ID + 1}";
        set { }
    }

    public override bool Ready => loading is { IsCompleted: true };

    public override void NewGame(int playerID, GameConfig gameConfig, Action onForfeit, IMatchHost? match)
    {
        base.NewGame(playerID, gameConfig, onForfeit, match);
        ui = LocalBoard.Find(World);
        if (!ui.Claim(playerID, gameConfig))
            ui.Debug_SetCouchPlay(isCouchPlay: true);
        loading = EventConfig.PreLoad();
        tutorial = TutorialConfig.AttachPlayerScript(gameConfig, Object);
    }

    public override void BeginRejoin(IController other, GameConfig gameConfig, Action onForfeit)
    {
        base.BeginRejoin(other, gameConfig, onForfeit);
        ui = LocalBoard.Find(World);
        ui.BeginGame(ID, gameConfig, isCouchPlay: false, warmStart: false);
        loading = Task.CompletedTask;
    }

    public override void CancelMessage(object? handle) => ui.CloseDialogs();

    public override void Initialise(IReadOnlyList<PlayerState> state, Action reply)
    {
        if (ID == 0)
            ui.Open(state, reply);
        else
            reply();
    }

    public override void SetActivePlayer(int playerID, Action reply)
    {
        if (ID == 0)
            ui.SwitchPlayer(playerID, reply);
        else
            reply();
    }

    public override object? Wait(Action reply) => Ask(board => board.WaitUntilReady(reply));

    public override void SetState(IReadOnlyList<PlayerState> state, Action reply)
    {
        ui.SetStates(state);
        reply();
    }

    public override void UpdateState(IReadOnlyList<PlayerState> state) => ui.Refresh(state);

    public override object? BeginActionPhase(Action reply)
    {
        tutorial?.BeginActionPhase(ui);
        ui.BeginActionPhase();
        return Done(reply);
    }

    public override object? SetRemainingActions(
        int restrictedActions,
        int unrestrictedActions,
        int count,
        IReadOnlyList<PlayableStatus> playability,
        Action reply
    ) => Notify(board => board.SetRemainingActions(restrictedActions, unrestrictedActions, count, playability), reply);

    public override object? GetAction(int timeout, Action<Player.ActionType, int> reply)
    {
        if (tutorial is not null)
            tutorial.GetAction(ui, reply);
        else
            ui.RequestAction(timeout, reply);
        return null;
    }

    public override object? EndActionPhase(Action reply)
    {
        if (tutorial is not null)
        {
            tutorial.EndActionPhase(ui, reply);
            return null;
        }
        ui.EndActionPhase();
        return Done(reply);
    }

    public override object? BeginThinking(Action reply) => Notify(board => board.BeginThinking(), reply);

    public override object? EndThinking(Action reply) => Notify(board => board.EndThinking(), reply);

    public override object? SelectHero(ICard card, Action<int> reply) => Ask(board => board.SelectHero(card, reply));

    public override object? SelectCards(int playerID, CardSelectionRequest request, Action<SyncableSelection?> reply) =>
        Ask(board => board.SelectCards(playerID, request, reply));

    public override object? SelectComboPayment(
        ICard card,
        List<ElementBits> cost,
        IReadOnlyList<ICard> cards,
        int numWildCards,
        Player.ComboFlags comboFlags,
        Action<ComboPaymentResult?> reply
    ) => Ask(board => board.SelectComboPayment(ID, card, cost, cards, numWildCards, comboFlags, reply));

    public override object? SelectElement(ICard card, Action<Element> reply) => Ask(board => board.SelectElement(ID, card, reply));

    public override object? SelectCategory(int playerID, ICard card, Action<CardCategory> reply) =>
        Ask(board => board.SelectCategory(playerID, card, reply));

    public override object? SelectFamily(ICard card, Action<CardFamily> reply) => Ask(board => board.SelectFamily(ID, card, reply));

    public override object? SelectOption(CardSelectionRequest request, Action<int> reply) =>
        Ask(board => board.AskForOption(ID, request, reply));

    public override object? SelectBuffs(BuffSelectionRequest request, Action<List<SyncableSelection>?> reply) =>
        Ask(board => board.SelectBuffs(ID, request, reply));

    public override object? MoveCards(MultiCardSelectionRequest request, Action<SyncableSelection?> reply) =>
        Ask(board => board.MoveCards(ID, request, reply));

    public override object? ShowDialog(ICard? card, string title, string message, Action reply)
    {
        if (card is null)
            ui.ShowModalDialog(title, message, reply);
        else
            ui.ShowModalDialog(card, title, message, reply);
        return null;
    }

    public override object? ProcessEvents(IReadOnlyList<SyncableEvent> events, Action reply)
    {
        if (ui.OwnerID == ID)
            ui.PlayEvents(events, reply);
        else
            reply();
        return null;
    }

    private object? Ask(Action<UIBaseBoard> question)
    {
        question(ui);
        return null;
    }

    private object? Notify(Action<UIBaseBoard> notice, Action reply)
    {
        notice(ui);
        return Done(reply);
    }
}
