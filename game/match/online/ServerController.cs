using Events;

/// <summary>
/// A person across the network. What the match asks goes to his client as a call, and his answer comes back as its reply;
/// whether it may be is judged by whoever asked. The client gets to know no more than its player may.
/// </summary>
public sealed partial class ServerController : NetworkBehaviour, IController
{
    private Action? onForfeit;
    private int activePlayer;

    public int ID { get; set; }

    public string Name { get; set; } = "";

    public IDeck? Deck { get; set; }

    public Playmat? Playmat { get; set; }

    public CardBack? CardBack { get; set; }

    public PlayerSessionStats Stats { get; set; } = new();

    public GameConfig? GameConfig { get; set; }

    /// <summary>The client has its board up.</summary>
    public bool Ready { get; private set; }

    public bool Forfeited { get; private set; }

    public void NewGame(int playerID, GameConfig gameConfig, Action onForfeit, IActiveMatch? match)
    {
        (ID, Stats, GameConfig) = (playerID, new PlayerSessionStats(), gameConfig);
        Begin(onForfeit);
    }

    public void BeginRejoin(IController other, GameConfig gameConfig, Action onForfeit)
    {
        this.CopyFrom(other);
        GameConfig = gameConfig;
        Begin(onForfeit);
    }

    public void EndGame(Action reply) => Show(nameof(IBoardCalls.EndGame), reply);

    public void Initialise(IReadOnlyList<PlayerState> state, Action reply)
    {
        List<int> cards = [.. state.SelectMany(static side => side.cardLookup.Skip(1).Append(side.hero)).Select(static card => card.AssetID).Distinct()];
        Show(nameof(IBoardCalls.OnFirstSync), reply, SeenFromHere(state), cards);
    }

    public void SetActivePlayer(int playerID, Action reply)
    {
        activePlayer = playerID;
        Show(nameof(IBoardCalls.SetActivePlayer), reply, playerID);
    }

    public object? Wait(Action reply) => Show(nameof(IBoardCalls.WaitForClients), reply);

    public void SetState(IReadOnlyList<PlayerState> state, Action reply) => Show(nameof(IBoardCalls.SetState), reply, SeenFromHere(state));

    public void UpdateState(IReadOnlyList<PlayerState> state) => NetworkRPC(nameof(IBoardCalls.UpdateState), SeenFromHere(state));

    public void AIActionPhase() { }

    public object? BeginActionPhase(Action reply) => Show(nameof(IBoardCalls.BeginActionPhase), reply);

    /// <summary>Which cards of his hand a player could play is nobody else's business.</summary>
    public object? SetRemainingActions(int restrictedActions, int unrestrictedActions, int count, IReadOnlyList<PlayableStatus> playability, Action reply) =>
        Show(nameof(IBoardCalls.SetRemainingActions), reply, restrictedActions, unrestrictedActions, count, (List<PlayableStatus>)[.. activePlayer == ID ? playability : []]);

    public object? GetAction(int timeout, Action<Player.ActionType, int> reply)
    {
        if (!Forfeited) return Ask<RequestActionResponse?>(nameof(IBoardCalls.RequestAction), answer => reply(answer?.Action ?? Player.ActionType.None, answer?.Data ?? 0), timeout);
        reply(Player.ActionType.Forfeit, 0);
        return null;
    }

    public object? EndActionPhase(Action reply) => Show(nameof(IBoardCalls.EndActionPhase), reply);

    public object? BeginThinking(Action reply) => Mention(nameof(IBoardCalls.BeginThinking), reply);

    public object? EndThinking(Action reply) => Mention(nameof(IBoardCalls.EndThinking), reply);

    public object? SelectHero(ICard card, Action<int> reply) => Ask(nameof(IBoardCalls.SelectHero), reply, card.ToSyncableCard());

    public object? SelectCards(int playerID, CardSelectionRequest request, Action<SyncableSelection?> reply) => Ask(nameof(IBoardCalls.SelectCards), reply, playerID, request);

    public object? SelectComboPayment(ICard card, List<ElementBits> cost, IReadOnlyList<ICard> cards, int numWildCards, Player.ComboFlags comboFlags, Action<ComboPaymentResult?> reply) =>
        Ask(nameof(IBoardCalls.SelectComboPayment), reply, card.ToSyncableCard(), cost, cards.Select(SyncableExtensions.ToSyncableCard).ToList(), numWildCards, comboFlags);

    public object? SelectElement(ICard card, Action<Element> reply) => Ask(nameof(IBoardCalls.SelectElement), reply, card.ToSyncableCard());

    public object? SelectCategory(int playerID, ICard card, Action<CardCategory> reply) => Ask(nameof(IBoardCalls.SelectCategory), reply, playerID, card.ToSyncableCard());

    public object? SelectFamily(ICard card, Action<CardFamily> reply) => Ask(nameof(IBoardCalls.SelectFamily), reply, card.ToSyncableCard());

    public object? SelectOption(CardSelectionRequest request, Action<int> reply) => Ask(nameof(IBoardCalls.SelectOption), reply, request);

    public object? SelectBuffs(BuffSelectionRequest request, Action<List<SyncableSelection>?> reply) => Ask(nameof(IBoardCalls.SelectBuffs), reply, request);

    public object? MoveCards(MultiCardSelectionRequest request, Action<SyncableSelection?> reply) => Ask(nameof(IBoardCalls.MoveCards), reply, request);

    public object? ShowDialog(ICard? card, string title, string message, Action reply) => card is null
        ? Ask<bool>(nameof(IBoardCalls.ShowDialog), _ => reply(), title, message)
        : Ask<bool>(nameof(IBoardCalls.ShowModalDialog), _ => reply(), card.ToSyncableCard(), title, message);

    public object? ProcessEvents(IReadOnlyList<SyncableEvent> events, Action reply)
    {
        Stats.Count(events, ID);
        return Show(nameof(IBoardCalls.ProcessEvents), reply, events.Select(it => it.SeenBy(ID)).ToList());
    }

    public void PostModifyHealth(Player attacker, Player target, int damage, EventLog log) { }

    public void OnKill(Player attacker, Player target, EventLog log) { }

    public void BeginGame(EventLog log) { }

    /// <summary>The client's one call of its own.</summary>
    [NetworkRPC]
    private void Forfeit()
    {
        Forfeited = true;
        onForfeit?.Invoke();
    }

    private void Begin(Action onForfeit)
    {
        this.onForfeit = onForfeit;
        Ask<bool>(nameof(IBoardCalls.BeginGame), isUp => Ready = isUp, ID, GameConfig);
    }

    private List<SyncablePlayerState> SeenFromHere(IReadOnlyList<PlayerState> states) => (states as MatchStates ?? new MatchStates(states)).SeenBy(ID);
}
