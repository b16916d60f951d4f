public static class UserDeckExt
{
    public static string ToVisibleText(this DeckConstructionError error) =>
        error switch
        {
            DeckConstructionError.NoName => "No Name",
            DeckConstructionError.TooManyActionCards => "Too Many Action Cards",
            DeckConstructionError.TooManyComboCards => "Too Many Combo Cards",
            DeckConstructionError.BannedCards => "Contains Banned Cards",
            _ => error.ToString(),
        };

    public static string ToVisibleText(this DeckConstructionWarning warning) =>
        warning switch
        {
            DeckConstructionWarning.NoHero => "No Hero",
            DeckConstructionWarning.TooFewActionCards => "Too Few Action Cards",
            DeckConstructionWarning.TooFewComboCards => "Too Few Combo Cards",
            DeckConstructionWarning.UnownedCards => "Contains Unowned Cards",
            DeckConstructionWarning.UnsupportedCards => "Contains Unsupported Cards",
            _ => warning.ToString(),
        };
}
