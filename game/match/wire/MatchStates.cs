using System.Collections;

/// <summary>
/// Every player's side of a match at one moment, in seat order. What seats show of it is made once, when the first of them
/// asks: making it brings the cards' abilities up to date, which is a change of the match.
/// </summary>
public sealed class MatchStates(IReadOnlyList<PlayerState> states) : IReadOnlyList<PlayerState>
{
    private List<SyncablePlayerState>? shown;

    public int Count => states.Count;

    public PlayerState this[int index] => states[index];

    /// <summary>Only while no other thread runs the rules.</summary>
    public IReadOnlyList<SyncablePlayerState> Shown => shown ??= [.. states.Select(static state => state.CreateSyncablePlayerState())];

    /// <summary>What the player of a seat may know.</summary>
    public List<SyncablePlayerState> SeenBy(int seat) =>
        [.. Shown.Select((state, player) => player == seat ? state : state.SeenByOthers())];

    public IEnumerator<PlayerState> GetEnumerator() => states.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
