using System.Reflection;

/// <summary>Lays the top bar out for a screen. Without it, the bar has a back button and a home button.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class ClientTopBarAttribute(
    ClientTopBarAttribute.TopLeftButtonFunctionType topLeftButtonFunction,
    bool showHomeButton,
    bool lowProfileMode
) : Attribute
{
    public enum TopLeftButtonFunctionType
    {
        Hidden,
        Back,
        Options,
    }

    /// <summary>A screen without a back button is a root: switching to it clears the history.</summary>
    public TopLeftButtonFunctionType TopLeftButtonFunction => topLeftButtonFunction;

    public bool ShowHomeButton => showHomeButton;

    /// <summary>Shrinks the bar to its buttons and title.</summary>
    public bool LowProfileMode => lowProfileMode;

    public static ClientTopBarAttribute Of(ClientUIScreen screen) =>
        screen.GetType().GetCustomAttribute<ClientTopBarAttribute>()
        ?? new(TopLeftButtonFunctionType.Back, showHomeButton: true, lowProfileMode: false);
}
