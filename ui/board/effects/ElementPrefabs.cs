using CardData;

/// <summary>One effect for each element, from <see cref="Element.Unaligned"/> to <see cref="Element.Tech_Time"/>.</summary>
public sealed class ElementPrefabs(Func<Element, Template?> create)
{
    private readonly Template?[] templates = [.. Enumerable.Range(0, (int)Element.Tech_Time + 1).Select(index => create((Element)index))];

    public int Count => templates.Length;

    /// <summary>An element that stands for several gets the unaligned effect.</summary>
    public Template? this[Element element] => templates[(int)element < Count ? (int)element : 0];
}
