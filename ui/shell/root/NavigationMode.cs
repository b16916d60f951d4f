/// <summary>What a switch of screens does to the history that the back button walks through.</summary>
public enum NavigationMode
{
    /// <summary>Puts the screen on top. If it was in the history already, it moves.</summary>
    Push,

    /// <summary>First removes the screens on top that share its <see cref="ClientUINavigationReplaceGroupAttribute"/>.</summary>
    Replace,

    /// <summary>Returns to the screen if it is in the history, and drops everything above it.</summary>
    Unwind,
}
