namespace Engine.UI;

/// <summary>A set of toggles of which at most one is on.</summary>
public sealed class ToggleGroup : Component
{
    internal readonly List<Toggle> Members = [];

    /// <summary>Whether all toggles may be off.</summary>
    public bool AllowsNone { get; set; }

    public Toggle? Selected => Members.Find(static toggle => toggle.IsOn);

    public IReadOnlyList<Toggle> Toggles => Members;

    /// <summary>Switches all toggles off, even if <see cref="AllowsNone"/> is false.</summary>
    public void SwitchAllOff() => SwitchOff(except: null, notify: true);

    internal void SwitchOff(Toggle? except, bool notify)
    {
        foreach (var toggle in Members.ToArray())
            if (!ReferenceEquals(toggle, except))
                toggle.Set(false, notify, evenIfLast: true);
    }
}
