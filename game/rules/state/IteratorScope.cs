using System.Runtime.CompilerServices;

/// <summary>
/// Visits every card of a list once, even if an effect changes the list or iterates over it again meanwhile. After a change it
/// restarts at the front and skips the cards that it has visited.
/// <code>foreach (var buff in new IteratorScope(state.m_BuffsInPlay, board)) ...</code>
/// </summary>
/// <param name="board">If given, dormancy is updated at every restart.</param>
public ref struct IteratorScope(CardList list, Board? board = null)
{
    private CardNumbers processed;
    private int next;
    private int version = -1; // No list has this version.

    public CardInPlay Current { get; private set; } = null!;

    public readonly IteratorScope GetEnumerator() => this;

    public bool MoveNext()
    {
        while (true)
        {
            if (version != list.Version)
            {
                board?.UpdateDormancyAndRotatability();
                next = 0;
                version = list.Version;
            }
            if (next == list.Count)
                return false;
            Current = list[next++];
            if (processed.Add(Current.ID))
                return true;
        }
    }
}

/// <summary>A set of card numbers of one player, which run from 0 to 255.</summary>
internal struct CardNumbers
{
    private Bits bits;

    public bool Add(int number)
    {
        ref var part = ref bits[number >> 6];
        var isNew = (part & 1ul << number) == 0;
        part |= 1ul << number;
        return isNew;
    }

    [InlineArray(4)]
    private struct Bits
    {
        private ulong first;
    }
}
