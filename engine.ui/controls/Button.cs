namespace Engine.UI;

/// <summary>A control that raises <see cref="Clicked"/> when it is clicked.</summary>
public class Button : Control, IPointerClick
{
    /// <summary>The click handler given in the button's declaration. <see cref="RemoveListeners"/> keeps it.</summary>
    public Action? OnClick { get; set; }

    public event Action? Clicked;

    /// <summary>Removes all <see cref="Clicked"/> handlers. <see cref="OnClick"/> is kept.</summary>
    public void RemoveListeners() => Clicked = null;

    /// <summary>Invokes the click handlers, even if the button does not accept input.</summary>
    public void Click()
    {
        OnClick?.Invoke();
        Clicked?.Invoke();
    }

    public void OnPointerClick(PointerEvent pointer)
    {
        if (pointer.IsPrimary && AcceptsInput)
            Click();
    }
}
