using Events;

/// <summary>The base of seats that are components. By default it acknowledges every notice at once.</summary>
public abstract class SeatComponent : Component, IController
{
    public int ID { get; set; }

    public virtual string Name { get; set; } = "";

    public IDeck? Deck { get; set; }

    public Playmat? Playmat { get; set; }

    public CardBack? CardBack { get; set; }

    public PlayerSessionStats Stats { get; set; } = new();

    public GameConfig? GameConfig { get; set; }

    public abstract bool Ready { get; }

    public bool Forfeited => false;

    public virtual void NewGame(int playerID, GameConfig gameConfig, Action onForfeit, IMatchHost? match)
    {
        ID = playerID;
        GameConfig = gameConfig;
        Stats = new PlayerSessionStats();
    }

    public virtual void EndGame(Action reply) => reply();

    public virtual void CancelMessage(object? handle) { }

    public virtual void Initialise(IReadOnlyList<PlayerState> state, Action reply) => reply();

    public virtual void BeginRejoin(IController other, GameConfig gameConfig, Action onForfeit)
    {
        this.CopyFrom(other);
        GameConfig = gameConfig;
    }

    public virtual void SetActivePlayer(int playerID, Action reply) => reply();

    public virtual object? Wait(Action reply) => Done(reply);

    public virtual void SetState(IReadOnlyList<PlayerState> state, Action reply) => reply();

    public virtual void UpdateState(IReadOnlyList<PlayerState> state) { }

    public virtual void AIActionPhase() { }

    public virtual object? BeginActionPhase(Action reply) => Done(reply);

    public virtual object? SetRemainingActions(
        int restrictedActions,
        int unrestrictedActions,
        int count,
        IReadOnlyList<PlayableStatus> playability,
        Action reply
    ) => Done(reply);

    public abstract object? GetAction(int timeout, Action<Player.ActionType, int> reply);

    public virtual object? EndActionPhase(Action reply) => Done(reply);

    public virtual object? BeginThinking(Action reply) => Done(reply);

    public virtual object? EndThinking(Action reply) => Done(reply);

    public abstract object? SelectHero(ICard card, Action<int> reply);

    public abstract object? SelectCards(int playerID, CardSelectionRequest request, Action<SyncableSelection?> reply);

    public abstract object? SelectComboPayment(
        ICard card,
        List<ElementBits> cost,
        IReadOnlyList<ICard> cards,
        int numWildCards,
        Player.ComboFlags comboFlags,
        Action<ComboPaymentResult?> reply
    );

    public abstract object? SelectElement(ICard card, Action<Element> reply);

    public abstract object? SelectCategory(int playerID, ICard card, Action<CardCategory> reply);

    public abstract object? SelectFamily(ICard card, Action<CardFamily> reply);

    public abstract object? SelectOption(CardSelectionRequest request, Action<int> reply);

    public abstract object? SelectBuffs(BuffSelectionRequest request, Action<List<SyncableSelection>?> reply);

    public abstract object? MoveCards(MultiCardSelectionRequest request, Action<SyncableSelection?> reply);

    public virtual object? ShowDialog(ICard? card, string title, string message, Action reply) => Done(reply);

    public virtual object? ProcessEvents(IReadOnlyList<SyncableEvent> events, Action reply) => Done(reply);

    public virtual void PostModifyHealth(Player attacker, Player target, int damage, EventLog log) { }

    public virtual void OnKill(Player attacker, Player target, EventLog log) { }

    public virtual void BeginGame(EventLog log) { }

    protected static object? Done(Action reply)
    {
        reply();
        return null;
    }
}
