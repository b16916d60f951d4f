using CardData;

/// <summary>The texts of dialog buttons, indexed by <see cref="CustomDialogButton"/>.</summary>
public sealed class DialogStrings : ScriptableConfig<DialogStrings, string>;
