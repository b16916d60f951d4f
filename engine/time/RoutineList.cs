namespace Engine;

/// <summary>Routines that wait for one place in the frame, in the order in which they came.</summary>
internal sealed class RoutineList
{
    private Routine?[] items = new Routine?[32];
    private int holes;

    public int Count { get; private set; }

    public Routine? this[int index] => items[index];

    /// <summary>Moves a routine here from wherever it waits. One that stays keeps its place.</summary>
    public void Take(Routine routine)
    {
        if (routine.List == this)
            return;
        Release(routine);
        if (Count == items.Length)
            Array.Resize(ref items, Count * 2);
        (routine.List, routine.ListPlace) = (this, Count);
        items[Count++] = routine;
    }

    public static void Release(Routine routine)
    {
        if (routine.List is not { } list)
            return;
        list.items[routine.ListPlace] = null;
        list.holes++;
        routine.List = null;
    }

    /// <summary>Only between walks: places change.</summary>
    public void CloseHoles()
    {
        if (holes == 0)
            return;
        var kept = 0;
        for (var i = 0; i < Count; i++)
        {
            if (items[i] is not { } routine)
                continue;
            routine.ListPlace = kept;
            items[kept++] = routine;
        }
        Array.Clear(items, kept, Count - kept);
        Count = kept;
        holes = 0;
    }
}
