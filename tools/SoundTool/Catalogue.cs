namespace Sounds;

public static class Catalogue
{
    public static IReadOnlyList<Recipe> All { get; } =
    [
        .. Buttons.All,
        .. Cards.All,
        .. Loot.All,
        .. Combat.All,
        .. Turns.All,
        .. Notifications.All,
        .. Scanning.All,
        .. Stings.All,
        new("MenuMusic", -24, MenuMusic.Play) { IsMusic = true, Loops = true },
        new("InGameMusic", -28, InGameMusic.Play) { IsMusic = true, Loops = true },
    ];
}
