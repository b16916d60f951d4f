using Events;

/// <summary>An AI on this device. If no person plays here, it owns the board and shows the match on it.</summary>
public sealed class LocalAIController : AIController
{
    private static readonly Logger logger = Logging.GetLogger(typeof(LocalAIController));

    private UIBaseBoard ui = null!;

    public override string Name
    {
        get => "CPU";
        set { }
    }

    /// <summary>For developers: uses the first ability of this card next.</summary>
    public CardInPlay? useAbility { get; set; }

    /// <summary>For developers: plays this card next, while it is in hand.</summary>
    public CardInPlay? playNextTurn { get; set; }

    private bool OwnsBoard => ui.OwnerID == ID;

    public override void NewGame(int playerID, GameConfig gameConfig, Action onForfeit, IMatchHost? match)
    {
        ui = LocalBoard.Find(World);
        if (!ui.Claim(playerID, gameConfig))
            ui.Debug_SetCouchPlay(isCouchPlay: false);
        base.NewGame(playerID, gameConfig, onForfeit, match);
    }

    public override void InitialiseFrom(IController other, IReadOnlyList<PlayerState> states, IMatchHost? match)
    {
        base.InitialiseFrom(other, states, match);
        ui = LocalBoard.Find(World);
        ui.Claim(ID, new GameConfig(states.Count, MatchmakingType.None, 0));
    }

    public override void BeginRejoin(IController other, GameConfig gameConfig, Action onForfeit)
    {
        base.BeginRejoin(other, gameConfig, onForfeit);
        ui = LocalBoard.Find(World);
        ui.Claim(ID, gameConfig);
    }

    public override void Initialise(IReadOnlyList<PlayerState> state, Action reply) =>
        base.Initialise(
            state,
            () =>
            {
                if (OwnsBoard)
                    ui.Open(state, reply);
                else
                    reply();
            }
        );

    public override void SetActivePlayer(int playerID, Action reply)
    {
        if (OwnsBoard)
            ui.SwitchPlayer(playerID, reply);
        else
            reply();
    }

    public override void SetState(IReadOnlyList<PlayerState> state, Action reply)
    {
        if (OwnsBoard)
            ui.SetStates(state);
        base.SetState(state, reply);
    }

    public override void UpdateState(IReadOnlyList<PlayerState> state)
    {
        if (OwnsBoard)
            ui.Refresh(state);
    }

    public override object? Wait(Action reply)
    {
        if (OwnsBoard)
            ui.WaitUntilReady(reply);
        else
            reply();
        return null;
    }

    public override object? ProcessEvents(IReadOnlyList<SyncableEvent> events, Action reply)
    {
        if (OwnsBoard)
            ui.PlayEvents(events, reply);
        else
            reply();
        return null;
    }

    public override object? GetAction(int timeout, Action<Player.ActionType, int> reply)
    {
        if (useAbility is { } ability)
        {
            useAbility = null;
            reply(Player.ActionType.UseAbility1, ability.ID);
            return null;
        }
        if (playNextTurn is { } card && state.m_Hand.Contains(card))
        {
            reply(Player.ActionType.Play, card.ID);
            return null;
        }
        return base.GetAction(timeout, reply);
    }

    protected override void SendEmote(Emote emote)
    {
        if (tutorial is null && EmoteDatabase.Instance.TryGetEmoteById((int)emote, out var type))
            logger.Log($"{Name}: {type.EmoteText}");
    }

    protected override void SendCardInteraction() { }

    protected override void SendBuffInteraction(int playerID, CardInPlay buff) { }

    protected override void SendHeroInteraction(int playerID) { }
}
