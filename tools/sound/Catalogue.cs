namespace Sounds;

public static class Catalogue
{
    public static IReadOnlyList<Recipe> All { get; } =
        [.. Buttons.All, .. Cards.All, .. Combat.All, .. Turns.All, .. News.All, .. Scanning.All, .. Stings.All];
}
