using System.Collections;

/// <summary>An ordered list of players as an allocation-free value. An entry may be null, for a card without a recipient.</summary>
public struct PlayerList : IEnumerable<Player?>
{
    /// <summary>The bits of one entry, which holds seat + 1, or 0 for null. The top four bits hold the count.</summary>
    private const int BitsPerEntry = 4;
    private const int CountShift = 60;
    private const int MaxCount = 15;

    private Player[]? seats;
    private ulong entries;

    public readonly int Count => (int)(entries >> CountShift);

    public readonly Player? this[int index] => Seat(index) is var seat and > 0 ? seats![seat - 1] : null;

    /// <summary>The first entry, if there is one and it names a player.</summary>
    public readonly Player? First => Count > 0 ? this[0] : null;

    public void Add(Player? player)
    {
        if (Count == MaxCount)
            throw new InvalidOperationException($"A match names at most {MaxCount} players at a time");
        if (player is not null)
        {
            seats ??= player.board.players;
            entries |= (ulong)(player.ID + 1) << BitsPerEntry * Count;
        }
        entries += 1ul << CountShift;
    }

    public void Clear() => entries = 0;

    public readonly bool Contains(Player player)
    {
        for (var i = 0; i < Count; i++)
            if (Seat(i) == player.ID + 1)
                return true;
        return false;
    }

    public readonly Enumerator GetEnumerator() => new(this);

    readonly IEnumerator<Player?> IEnumerable<Player?>.GetEnumerator() => GetEnumerator();

    readonly IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    private readonly int Seat(int index) => (int)(entries >> BitsPerEntry * index) & MaxCount;

    public struct Enumerator(PlayerList list) : IEnumerator<Player?>
    {
        private int next;

        public readonly Player? Current => list[next - 1];

        readonly object? IEnumerator.Current => Current;

        public bool MoveNext() => next++ < list.Count;

        public void Reset() => next = 0;

        public readonly void Dispose() { }
    }
}
