namespace Engine.UI;

/// <summary>Is on or off, alone or as one of a group.</summary>
public class Toggle : Control, IPointerClick
{
    private bool isOn;

    /// <summary>Writing tells the listeners, if it changed anything.</summary>
    public bool IsOn
    {
        get => isOn;
        set => Set(value, tell: true);
    }

    /// <summary>Of its members, one at most is on.</summary>
    public ToggleGroup? Group
    {
        get;
        set
        {
            if (ReferenceEquals(field, value))
                return;
            field?.Members.Remove(this);
            field = value;
            value?.Members.Add(this);
            if (isOn)
                value?.SwitchOthersOff(this, tell: true);
        }
    }

    /// <summary>Seen only while the toggle is on, such as a tick.</summary>
    public Graphic? Mark
    {
        get;
        set
        {
            field = value;
            ShowMark();
        }
    }

    /// <summary>What the toggle was declared with. It stays when others stop listening.</summary>
    public Action<bool>? OnChange { get; set; }

    public event Action<bool>? Changed;

    public void RemoveListeners() => Changed = null;

    public void SetSilently(bool value) => Set(value, tell: false);

    public virtual void OnPointerClick(PointerEvent pointer)
    {
        if (pointer.IsPrimary && AcceptsInput)
            IsOn = !IsOn;
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        ShowMark();
    }

    protected override void OnDestroyed() => Group?.Members.Remove(this);

    private void Set(bool value, bool tell)
    {
        if (isOn == value)
            return;
        isOn = value;
        if (Group is { } group && HasObject && IsLive)
        {
            // The lit one of a group that needs one stays lit, and says so again: a tap on the open tab reloads it.
            if (!isOn && !group.AllowsNone && group.Selected is null)
                isOn = true;
            if (isOn)
                group.SwitchOthersOff(this, tell);
        }
        ShowMark();
        if (!tell)
            return;
        OnChange?.Invoke(isOn);
        Changed?.Invoke(isOn);
    }

    private void ShowMark()
    {
        if (Mark is { } mark)
            mark.Tint = mark.Tint with { A = isOn ? 1 : 0 };
    }
}

/// <summary>Toggles of which one at most is on.</summary>
public sealed class ToggleGroup : Component
{
    internal readonly List<Toggle> Members = [];

    /// <summary>The player may switch the lit one off.</summary>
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

    internal void SwitchOthersOff(Toggle lit, bool tell)
    {
        foreach (var toggle in Members.ToArray())
        {
            if (ReferenceEquals(toggle, lit))
                continue;
            if (tell)
                toggle.IsOn = false;
            else
                toggle.SetSilently(false);
        }
    }
}
