using System.Collections;

namespace Tarvel;

/// <summary>Shows a list of one type as a sequence of another. An element of neither type fails when the walk reaches it.</summary>
public sealed class CovariantEnumerator<T1, T2>(IList<T1> list) : IEnumerable<T2>
{
    public IEnumerator<T2> GetEnumerator() => list.Cast<T2>().GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
