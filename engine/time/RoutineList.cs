namespace Engine;

/// <summary>The routines that wait for one phase of the frame, in order of arrival.</summary>
internal sealed class RoutineList
{
    private Routine?[] items = new Routine?[32];
    private int holes;

    public int Count { get; private set; }

    public Routine? this[int index] => items[index];

    /// <summary>Moves a routine to this list. If it is already here, it keeps its place.</summary>
    public void Add(Routine routine)
    {
        if (routine.List == this)
            return;
        Remove(routine);
        if (Count == items.Length)
            Array.Resize(ref items, Count * 2);
        routine.List = this;
        routine.ListIndex = Count;
        items[Count++] = routine;
    }

    public static void Remove(Routine routine)
    {
        if (routine.List is not { } list)
            return;
        list.items[routine.ListIndex] = null;
        list.holes++;
        routine.List = null;
    }

    /// <summary>Compacts the list. Indices change, so do not call it while iterating.</summary>
    public void Compact()
    {
        if (holes == 0)
            return;
        var kept = 0;
        for (var i = 0; i < Count; i++)
        {
            if (items[i] is not { } routine)
                continue;
            routine.ListIndex = kept;
            items[kept++] = routine;
        }
        Array.Clear(items, kept, Count - kept);
        Count = kept;
        holes = 0;
    }
}
