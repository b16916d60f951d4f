/// <summary>
/// The pool of card slots behind a hand or a lane. The occupied slots lead, in the list and among the children of the
/// container; a freed slot is hidden and moved behind them. Slots are created when they are first needed.
/// </summary>
public sealed class SlotRow(SceneObject container, Func<UICardInfo> createSlot)
{
    /// <summary>More than a whole deck.</summary>
    public const int Capacity = 64;

    private readonly List<UICardInfo> slots = [];

    /// <summary>The number of occupied slots.</summary>
    public int Count { get; private set; }

    /// <summary>All slots, also the free ones.</summary>
    public IReadOnlyList<UICardInfo> Pool => slots;

    public UICardInfo this[int index] => slots[index];

    /// <summary>Returns a new list of the occupied slots.</summary>
    public List<UICardInfo> ToList() => slots[..Count];

    /// <summary>Returns the position of a card, or -1.</summary>
    public int IndexOf(int runtimeID)
    {
        for (var i = 0; i < Count; i++)
        {
            if (slots[i].GetRuntimeCardID() == runtimeID)
                return i;
        }
        return -1;
    }

    public UICardInfo? Find(int runtimeID) => IndexOf(runtimeID) is >= 0 and var index ? slots[index] : null;

    /// <summary>Shows a card in the first free slot. Returns null when the row is full.</summary>
    public UICardInfo? Add(int seat, int runtimeID, int assetID)
    {
        if (Count == Capacity)
            return null;
        if (Count == slots.Count)
        {
            slots.Add(createSlot());
            container.Add(slots[^1].Object.Hidden());
        }

        var slot = slots[Count++];
        slot.ShowCard(seat, runtimeID, assetID);
        slot.Object.IsActive = true;
        return slot;
    }

    public void Remove(UICardInfo slot)
    {
        slots.Remove(slot);
        slots.Add(slot);
        Count--;
        slot.Object.IsActive = false;
        slot.Object.MoveToLast();
    }

    public void Swap(UICardInfo first, UICardInfo second)
    {
        var firstIndex = slots.IndexOf(first);
        var secondIndex = slots.IndexOf(second);
        (slots[firstIndex], slots[secondIndex]) = (second, first);
        for (var i = 0; i < Count; i++)
            slots[i].Object.SiblingIndex = i;
    }

    public void Clear()
    {
        foreach (var slot in slots)
            slot.Object.IsActive = false;
        Count = 0;
    }
}
