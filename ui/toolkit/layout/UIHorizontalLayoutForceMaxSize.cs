/// <summary>Spreads a row of buttons over its whole width, by spacers that share what the buttons leave.</summary>
public sealed class UIHorizontalLayoutForceMaxSize : Component
{
    public required HorizontalGroup m_HorizontalSpacing;
    public LayoutElement[] m_BufferLayout = [];
    public ButtonComponents[] m_ButtonComponents = [];

    /// <param name="m_Text">The button's label.</param>
    /// <param name="m_HorizontalLayoutGroup">The group that pads the label.</param>
    public sealed record ButtonComponents(Label m_Text, HorizontalGroup m_HorizontalLayoutGroup);

    /// <summary>Recalculates the spacers. It runs every frame, because texts and buttons can change at any time.</summary>
    public void RecalcButtonPadding()
    {
        if (m_BufferLayout.Length == 0)
            return;
        var spacing = m_HorizontalSpacing.Spacing;
        var taken = spacing * (m_BufferLayout.Length - 1);
        foreach (var (text, group) in m_ButtonComponents)
            if (group.Object.IsActiveInScene)
                taken += text.PreferredWidth + group.Padding.Horizontal + spacing;
        var left = m_HorizontalSpacing.Rect.Width - taken;
        foreach (var spacer in m_BufferLayout)
        {
            if (left > 0)
                spacer.MinWidth = left / m_BufferLayout.Length;
            spacer.Object.IsActive = left > 0;
        }
    }

    protected override void OnEnabled() => RecalcButtonPadding();

    protected override void OnUpdate() => RecalcButtonPadding();
}
