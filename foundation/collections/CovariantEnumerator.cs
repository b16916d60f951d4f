using System.Collections;

namespace Tarvel;

/// <summary>Enumerates a list of one type as another. An element of the wrong type throws when it is reached.</summary>
public sealed class CovariantEnumerator<T1, T2>(IList<T1> list) : IEnumerable<T2>
{
    public IEnumerator<T2> GetEnumerator() => list.Cast<T2>().GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
