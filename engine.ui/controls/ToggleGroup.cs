namespace Engine.UI;

/// <summary>A set of toggles of which at most one is on.</summary>
public sealed class ToggleGroup : Component
{
    internal readonly List<Toggle> Members = [];

    /// <summary>Whether all toggles may be off.</summary>
    public bool AllowsNone { get; set; }

    public Toggle? Selected => Members.Find(static toggle => toggle.IsOn);

    public IReadOnlyList<Toggle> Toggles => Members;

    public void SwitchAllOff()
    {
        var allowed = AllowsNone;
        AllowsNone = true;
        foreach (var toggle in Members.ToArray())
            toggle.IsOn = false;
        AllowsNone = allowed;
    }

    internal void SwitchOthersOff(Toggle selected, bool notify)
    {
        foreach (var toggle in Members.ToArray())
        {
            if (ReferenceEquals(toggle, selected))
                continue;
            if (notify)
                toggle.IsOn = false;
            else
                toggle.SetSilently(false);
        }
    }
}
