using System.Runtime.CompilerServices;

/// <summary>
/// Offers every card of a list something once, although what a card does may change the list, or walk it again. A
/// changed list ends the sweep; the next begins at its front and passes over the cards that had their turn.
/// <code>
/// var scope = new IteratorScope(state.m_BuffsInPlay);
/// while (!scope.Finished)
/// {
///     board.UpdateDormancyAndRotatability();
///     while (scope.Next(out var buff)) ...
/// }
/// </code>
/// </summary>
public ref struct IteratorScope(CardList list)
{
    private CardNumbers processed;
    private int next, version;
    private bool isSweeping;

    /// <summary>A sweep has reached the end of the list undisturbed.</summary>
    public bool Finished { get; private set; }

    public readonly bool HasProcessed(CardInPlay card) => processed.Contains(card.ID);

    public bool Next(out CardInPlay card)
    {
        if (!isSweeping) (isSweeping, next, version) = (true, 0, list.Version);
        while (version == list.Version)
        {
            if (next == list.Count)
            {
                Finished = true;
                break;
            }
            card = list[next++];
            if (processed.Add(card.ID)) return true;
        }
        isSweeping = false;
        card = null!;
        return false;
    }
}

/// <summary>A set of card numbers of one player, which run from 0 to 255.</summary>
internal struct CardNumbers
{
    private Bits bits;

    public readonly bool Contains(int number) => (bits[number >> 6] & 1ul << number) != 0;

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
