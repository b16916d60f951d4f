/// <summary>A button of the <see cref="UIPopupDialog"/>.</summary>
public sealed record PopupButtonData(GradientType Type, string m_name)
{
    /// <summary>One of <see cref="ButtonStyle"/>.</summary>
    public string Style =>
        Type switch
        {
            GradientType.Green => ButtonStyle.Leaf,
            GradientType.Red => ButtonStyle.Ember,
            _ => ButtonStyle.Lacquer,
        };
}
