namespace Engine.UI;

/// <summary>Does something when it is clicked.</summary>
public class Button : Control, IPointerClick
{
    /// <summary>What the button was declared with. It stays when others stop listening.</summary>
    public Action? OnClick { get; set; }

    public event Action? Clicked;

    /// <summary>Nobody but the declaration hears it from now on.</summary>
    public void RemoveListeners() => Clicked = null;

    /// <summary>Acts as if it had been clicked, also while it does not react to the player.</summary>
    public void Click()
    {
        OnClick?.Invoke();
        Clicked?.Invoke();
    }

    public virtual void OnPointerClick(PointerEvent pointer)
    {
        if (pointer.IsPrimary && AcceptsInput)
            Click();
    }
}
