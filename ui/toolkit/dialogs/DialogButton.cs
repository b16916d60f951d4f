/// <summary>A button of a <see cref="DialogFrame"/>.</summary>
/// <param name="OnPressed">Runs once, when the dialog has begun to close. It may open the dialog again.</param>
/// <param name="Style">One of <see cref="ButtonStyle"/>.</param>
/// <param name="Keys">The keys that press it.</param>
public sealed record DialogButton(
    string Text,
    Action? OnPressed = null,
    string Style = ButtonStyle.Lacquer,
    DialogKeys Keys = DialogKeys.None
)
{
    /// <summary>False leaves closing the dialog to <see cref="OnPressed"/>.</summary>
    public bool Closes { get; init; } = true;

    /// <summary>Gold, and pressed by Return.</summary>
    public static DialogButton Confirm(string text, Action? onPressed = null) => new(text, onPressed, ButtonStyle.Gold, DialogKeys.Return);

    /// <summary>Neutral, and pressed by Escape.</summary>
    public static DialogButton Cancel(string text, Action? onPressed = null) =>
        new(text, onPressed, ButtonStyle.Lacquer, DialogKeys.Escape);

    /// <summary>Red, for what cannot be undone. No key presses it.</summary>
    public static DialogButton Destructive(string text, Action? onPressed = null) => new(text, onPressed, ButtonStyle.Ember);

    /// <summary>The only button of a notice: gold, and pressed by both keys.</summary>
    public static DialogButton Dismiss(string text, Action? onPressed = null) =>
        new(text, onPressed, ButtonStyle.Gold, DialogKeys.Return | DialogKeys.Escape);
}
