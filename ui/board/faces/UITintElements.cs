/// <summary>Graphics that take one colour together.</summary>
public sealed class UITintElements(params IEnumerable<Graphic> elements)
{
    public readonly List<Graphic> m_UIElements = [.. elements];

    public void SetColor(Color colour) => SetColor(0, colour);

    /// <summary>Colours the graphics from an index to the last.</summary>
    public void SetColor(int startIndex, Color colour)
    {
        for (var i = startIndex; i < m_UIElements.Count; i++)
            m_UIElements[i].Color = colour;
    }

    public void SetColor_KeepAlpha(Color colour)
    {
        foreach (var element in m_UIElements)
            element.Color = colour with { A = element.Alpha };
    }
}
