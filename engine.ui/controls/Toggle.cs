namespace Engine.UI;

/// <summary>A control that is on or off, alone or as a member of a <see cref="ToggleGroup"/>.</summary>
public class Toggle : Control, IPointerClick
{
    private bool isOn;

    /// <summary>Whether the toggle is on. Changing it raises <see cref="Changed"/>.</summary>
    public bool IsOn
    {
        get => isOn;
        set => Set(value, notify: true);
    }

    /// <summary>The group in which at most one toggle is on. Null for a toggle that stands alone.</summary>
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
                value?.SwitchOff(except: this, notify: true);
        }
    }

    /// <summary>A graphic that is visible only while the toggle is on, such as a tick.</summary>
    public Graphic? Mark
    {
        get;
        set
        {
            field = value;
            ShowMark();
        }
    }

    /// <summary>The change handler given in the toggle's declaration.</summary>
    public Action<bool>? OnChange { get; set; }

    public event Action<bool>? Changed;

    public void SetSilently(bool value) => Set(value, notify: false);

    public void OnPointerClick(PointerEvent pointer)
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

    /// <param name="evenIfLast">Whether a group that needs a selection can lose it.</param>
    internal void Set(bool value, bool notify, bool evenIfLast = false)
    {
        if (isOn == value)
            return;
        isOn = value;
        if (Group is { } group)
        {
            // A group that needs a selection keeps its last toggle on and raises its event again, so a tap on the open
            // tab reloads it.
            if (!isOn && !evenIfLast && HasObject && IsLive && !group.AllowsNone && group.Selected is null)
                isOn = true;
            if (isOn)
                group.SwitchOff(except: this, notify);
        }
        ShowMark();
        if (!notify)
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
