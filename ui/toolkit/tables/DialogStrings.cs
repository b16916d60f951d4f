using CardData;

/// <summary>The words on the buttons of a decision, by <see cref="CustomDialogButton"/>.</summary>
public sealed class DialogStrings : ScriptableConfig<DialogStrings, string>;
