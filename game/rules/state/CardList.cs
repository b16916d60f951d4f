using System.Collections;

/// <summary>
/// A list of cards, such as a zone. It counts its changes so that iterators can detect them: see <see cref="IteratorScope"/>.
/// </summary>
public sealed class CardList : IReadOnlyList<CardInPlay>
{
    /// <summary>A shared empty list, used until a real one is needed. Never add to it.</summary>
    internal static readonly CardList None = [];

    private CardInPlay[] cards = [];

    public CardList() { }

    public CardList(int capacity) => cards = new CardInPlay[capacity];

    public CardList(CardList others) => CopyFrom(others);

    public int Count { get; private set; }

    /// <summary>Increases with every change.</summary>
    internal int Version { get; private set; }

    public CardInPlay this[int index]
    {
        get => index < Count ? cards[index] : throw new ArgumentOutOfRangeException(nameof(index));
        set
        {
            ArgumentOutOfRangeException.ThrowIfGreaterThanOrEqual(index, Count);
            cards[index] = value;
            Version++;
        }
    }

    public void Add(CardInPlay card) => Insert(Count, card);

    public void Insert(int index, CardInPlay card)
    {
        ArgumentOutOfRangeException.ThrowIfGreaterThan((uint)index, (uint)Count);
        if (this == None)
            throw new InvalidOperationException("This list belongs to nobody: add cards by their owner's operations");
        if (Count == cards.Length)
            Array.Resize(ref cards, Math.Max(8, Count * 2));
        if (index < Count)
            Array.Copy(cards, index, cards, index + 1, Count - index);
        cards[index] = card;
        Count++;
        Version++;
    }

    public bool Remove(CardInPlay card)
    {
        var index = IndexOf(card);
        if (index < 0)
            return false;
        RemoveAt(index);
        return true;
    }

    public void RemoveAt(int index)
    {
        ArgumentOutOfRangeException.ThrowIfGreaterThanOrEqual((uint)index, (uint)Count);
        Count--;
        Array.Copy(cards, index + 1, cards, index, Count - index);
        cards[Count] = null!;
        Version++;
    }

    public void RemoveAll(Func<CardInPlay, bool> isUnwanted)
    {
        for (var i = Count - 1; i >= 0; i--)
            if (isUnwanted(cards[i]))
                RemoveAt(i);
    }

    public void Clear()
    {
        if (Count == 0)
            return;
        Array.Clear(cards, 0, Count);
        Count = 0;
        Version++;
    }

    /// <summary>Replaces the contents with those of another list.</summary>
    public void CopyFrom(CardList others)
    {
        if (cards.Length < others.Count)
            cards = new CardInPlay[Math.Max(8, others.Count)];
        Array.Copy(others.cards, cards, others.Count);
        if (Count > others.Count)
            Array.Clear(cards, others.Count, Count - others.Count);
        Count = others.Count;
        Version++;
    }

    public int IndexOf(CardInPlay card) => Array.IndexOf(cards, card, 0, Count);

    public bool Contains(CardInPlay card) => IndexOf(card) >= 0;

    public Enumerator GetEnumerator() => new(this);

    IEnumerator<CardInPlay> IEnumerable<CardInPlay>.GetEnumerator() => GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    /// <summary>Iterates over the list, and throws if it is changed meanwhile.</summary>
    public struct Enumerator(CardList list) : IEnumerator<CardInPlay>
    {
        private readonly int version = list.Version;
        private int next;

        public readonly CardInPlay Current => list.cards[next - 1];

        readonly object IEnumerator.Current => Current;

        public bool MoveNext()
        {
            if (version != list.Version)
                throw new InvalidOperationException("The cards changed while they were walked: use an IteratorScope, or walk a copy");
            return next++ < list.Count;
        }

        public void Reset() => next = 0;

        public readonly void Dispose() { }
    }
}
