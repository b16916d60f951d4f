using Events;

/// <summary>A seat that does one thing, then ends its turn.</summary>
public sealed class Script : ScriptedSeat
{
    public Script(ISeatRules answers)
        : base(null, "Script") => Rules = answers;

    public (Player.ActionType, int) Next { get; set; } = (Player.ActionType.Draw, 0);

    /// <summary>Receives every event that is sent to the seat.</summary>
    public Action<SyncableEvent>? Watch { get; set; }

    public override object? ProcessEvents(IReadOnlyList<SyncableEvent> events, Action reply)
    {
        foreach (var it in events)
            Watch?.Invoke(it);
        return base.ProcessEvents(events, reply);
    }

    public override (Player.ActionType Action, int Card) Act(Player player)
    {
        var next = Next;
        Next = (Player.ActionType.Draw, 0);
        return next;
    }
}
