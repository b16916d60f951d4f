using System.Collections;

/// <summary>
/// Every player's state at one moment, in seat order. The snapshots for display are made once, on first use, because making them
/// updates the cards' abilities and so changes the match.
/// </summary>
public sealed class MatchStates(IReadOnlyList<PlayerState> states) : IReadOnlyList<PlayerState>
{
    private List<SyncablePlayerState>? shown;

    public int Count => states.Count;

    public PlayerState this[int index] => states[index];

    /// <summary>The snapshots for display. Read it only while no other thread runs the rules.</summary>
    public IReadOnlyList<SyncablePlayerState> Shown => shown ??= [.. states.Select(static state => state.CreateSyncablePlayerState())];

    /// <summary>Returns the states with everything hidden that the seat's player may not see.</summary>
    public List<SyncablePlayerState> SeenBy(int seat) =>
        [.. Shown.Select((state, player) => player == seat ? state : state.SeenByOthers())];

    public IEnumerator<PlayerState> GetEnumerator() => states.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
