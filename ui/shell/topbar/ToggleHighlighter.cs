/// <summary>Shows objects while the toggle on its own object is on.</summary>
public sealed class ToggleHighlighter : Component
{
    public SceneObject[] Highlights { get; init; } = [];

    protected override void OnCreated()
    {
        var toggle = Object.Get<Toggle>()!;
        toggle.Changed += Show;
        Show(toggle.IsOn);
    }

    private void Show(bool isOn)
    {
        foreach (var highlight in Highlights)
            highlight.IsActive = isOn;
    }
}
